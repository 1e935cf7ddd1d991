/*
 * Copies a tree in two passes: CopyObject makes the objects and behaviours and notes each original
 * with its twin in copies, then CopyMembers fills the behaviours. By then a member can point to
 * anything in the tree, even to an object made later. Values go through Copy, which looks in
 * copies before it clones arrays, lists and authored parts recursively. The notes stay as long as
 * the copier does, and a known key makes Add throw, so one copier copies a given tree once.
 */
using System.Collections;
using Zell.Engine.Content;

namespace Zell.Engine.Scenes;

/// <summary>
/// Copies scene objects and authored values. Behaviours are made anew and get what a content file can write, so a copy of a
/// running object starts fresh. References to something inside the original point to its copy; all others stay as they are.
/// </summary>
internal sealed class ObjectCopier
{
    private readonly Dictionary<object, object> copies = new(ReferenceEqualityComparer.Instance);
    private readonly List<(Behaviour Original, Behaviour Copy)> behaviours = [];

    /// <summary>Copies an object and everything below it, outside all scenes.</summary>
    public SceneObject CopyTree(SceneObject original)
    {
        var copy = CopyObject(original, null);
        foreach (var (from, to) in behaviours)
        {
            CopyMembers(from, to);
        }

        return copy;
    }

    /// <summary>
    /// The member list comes from the original's type, so the copy has to be of that type too.
    /// </summary>
    public void CopyMembers(object original, object copy)
    {
        foreach (var member in AuthoredMember.Of(original.GetType()))
        {
            member.Set(copy, Copy(member.Get(original)));
        }
    }

    private SceneObject CopyObject(SceneObject original, SceneObject? parent)
    {
        var copy = new SceneObject(original.Name, original.Transform.CopyPlace(), parent, null)
        {
            Tag = original.Tag,
            Layer = original.Layer,
            IsActive = original.IsActive,
            TemplateId = original.TemplateId,
        };
        copies.Add(original, copy);
        copies.Add(original.Transform, copy.Transform);
        foreach (var behaviour in original.GetAll<Behaviour>())
        {
            // Throws if the class has no public parameterless constructor.
            var twin = (Behaviour)Activator.CreateInstance(behaviour.GetType())!;
            copy.Attach(twin);
            copies.Add(behaviour, twin);
            behaviours.Add((behaviour, twin));
        }

        for (var i = 0; i < original.Transform.ChildCount; i++)
        {
            CopyObject(original.Transform.GetChild(i).Owner, copy);
        }

        return copy;
    }

    private object? Copy(object? value)
    {
        if (value is null or string || value.GetType().IsPrimitive)
        {
            return value;
        }

        // Also keeps an authored object that is met twice a single shared copy. Arrays and lists
        // are not noted: two members that share a list get one each.
        if (copies.TryGetValue(value, out var copy))
        {
            return copy;
        }

        switch (value)
        {
            case Array array:
                return CopyArray(array);
            case IList list when value.GetType().IsGenericType && value.GetType().GetGenericTypeDefinition() == typeof(List<>):
                return CopyList(list);
            default:
                return AuthoredMember.IsPart(value.GetType()) ? CopyAuthored(value) : value;
        }
    }

    private Array CopyArray(Array array)
    {
        var copy = (Array)array.Clone();
        // Clone is shallow, which is enough for primitives; other elements are replaced by their
        // copies.
        if (!array.GetType().GetElementType()!.IsPrimitive)
        {
            for (var i = 0; i < copy.Length; i++)
            {
                copy.SetValue(Copy(array.GetValue(i)), i);
            }
        }

        return copy;
    }

    private IList CopyList(IList list)
    {
        var copy = (IList)Activator.CreateInstance(list.GetType())!;
        foreach (var item in list)
        {
            copy.Add(Copy(item));
        }

        return copy;
    }

    private object CopyAuthored(object value)
    {
        var copy = Activator.CreateInstance(value.GetType(), nonPublic: true)!;
        // Noted before its members are copied, so a part that refers back to itself finds its copy
        // instead of recursing without end. A boxed struct has no identity to share.
        if (!value.GetType().IsValueType)
        {
            copies.Add(value, copy);
        }

        CopyMembers(value, copy);
        return copy;
    }
}
