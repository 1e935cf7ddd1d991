using System.Numerics;

namespace Zell.Engine.Scenes;

/// <summary>
/// Where a scene object stands, below its parent: +x right, +y up, +z forward. World values are kept until something above
/// or the transform itself moves, so reading them again costs nothing.
/// </summary>
public class Transform
{
    private readonly List<Transform> children = [];
    private Vector3 localPosition;
    private Quaternion localRotation = Quaternion.Identity;
    private Vector3 localScale = Vector3.One;
    private Matrix4x4 localToWorld = Matrix4x4.Identity;
    private Matrix4x4 worldToLocal = Matrix4x4.Identity;
    private Quaternion worldRotation = Quaternion.Identity;
    private bool worldIsOld = true;
    private bool inverseIsOld = true;

    internal Transform()
    {
    }

    public SceneObject Owner { get; internal set; } = null!;

    public Transform? Parent { get; private set; }

    public int ChildCount => children.Count;

    /// <summary>The children as they are now; walk by index where the walk may change them.</summary>
    public IReadOnlyList<Transform> Children => children;

    /// <summary>The place among the children of the parent; later ones are drawn over earlier ones in an interface.</summary>
    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? Owner.Scene?.IndexOfRoot(Owner) ?? 0;
        set
        {
            if (Parent is null)
            {
                return;
            }

            Parent.children.Remove(this);
            Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
        }
    }

    public Vector3 LocalPosition
    {
        get
        {
            Arrange();
            return localPosition;
        }

        set
        {
            Arrange();
            if (value != localPosition)
            {
                localPosition = value;
                MarkMoved();
                OnLocalPositionSet();
            }
        }
    }

    /// <summary>The turn relative to the parent. It is stored normalised; a zero or broken quaternion changes nothing.</summary>
    public Quaternion LocalRotation
    {
        get => localRotation;
        set
        {
            if (TryNormalise(value, out var rotation) && rotation != localRotation)
            {
                localRotation = rotation;
                MarkMoved();
            }
        }
    }

    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (value != localScale)
            {
                localScale = value;
                MarkMoved();
            }
        }
    }

    public Vector3 Position
    {
        get => LocalToWorld.Translation;
        set => LocalPosition = Parent is null ? value : Vector3.Transform(value, Parent.WorldToLocal);
    }

    public Quaternion Rotation
    {
        get
        {
            Refresh();
            return worldRotation;
        }

        set => LocalRotation = Parent is null ? value : Quaternion.Conjugate(Parent.Rotation) * value;
    }

    /// <summary>Takes row vectors: <c>Vector3.Transform(point, LocalToWorld)</c>.</summary>
    public ref readonly Matrix4x4 LocalToWorld
    {
        get
        {
            Refresh();
            return ref localToWorld;
        }
    }

    /// <summary>The way back. Below something scaled to nothing there is none: then everything lands in the origin.</summary>
    public ref readonly Matrix4x4 WorldToLocal
    {
        get
        {
            Refresh();
            if (inverseIsOld)
            {
                inverseIsOld = false;
                if (!Matrix4x4.Invert(localToWorld, out worldToLocal))
                {
                    worldToLocal = default;
                }
            }

            return ref worldToLocal;
        }
    }

    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, Rotation);

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, Rotation);

    public Vector3 Up => Vector3.Transform(Vector3.UnitY, Rotation);

    public Transform GetChild(int index) => children[index];

    public void SetPose(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    /// <summary>
    /// Hangs the object below another, or makes it a root of its scene. It stays where it is in the world, or keeps its local pose.
    /// </summary>
    public void SetParent(Transform? parent, bool keepWorldPose = true)
    {
        if (parent == Parent)
        {
            return;
        }

        for (var above = parent; above is not null; above = above.Parent)
        {
            if (above == this)
            {
                throw new ArgumentException($"'{Owner.Name}' can't hang below itself.", nameof(parent));
            }
        }

        var (position, rotation, scale) = (Position, Rotation, WorldScale);
        Owner.ChangeParent(parent);
        if (keepWorldPose)
        {
            Position = position;
            Rotation = rotation;
            LocalScale = parent is null ? scale : Divide(scale, parent.WorldScale);
        }
    }

    /// <summary>The object found by names from here on, such as "Wheels/Front left"; "." and ".." are this one and its parent.</summary>
    public Transform? Find(string path)
    {
        var found = this;
        foreach (var range in path.AsSpan().Split('/'))
        {
            var name = path.AsSpan()[range];
            found = name switch
            {
                "." => found,
                ".." => found.Parent,
                _ => found.FindChild(name),
            };
            if (found is null)
            {
                return null;
            }
        }

        return found;
    }

    /// <summary>Lengths along the own axes; exact as long as nothing above is both turned and scaled unevenly.</summary>
    public Vector3 WorldScale => Parent is null ? localScale : Parent.WorldScale * localScale;

    /// <summary>A transform of the same kind with the same local place, for a copy of the object.</summary>
    internal virtual Transform CopyPlace() => new()
    {
        localPosition = localPosition,
        localRotation = localRotation,
        localScale = localScale,
    };

    internal void Attach(Transform? parent)
    {
        Parent?.children.Remove(this);
        Parent = parent;
        parent?.children.Add(this);
        MarkMoved();
        OnParentChanged();
    }

    /// <summary>For kinds of transforms that compute their place from their parent's.</summary>
    private protected virtual void Arrange()
    {
    }

    private protected virtual void OnParentChanged()
    {
    }

    private protected virtual void OnLocalPositionSet()
    {
    }

    /// <summary>Sets the place without telling <see cref="OnLocalPositionSet"/>.</summary>
    private protected void MoveLocally(Vector3 position)
    {
        if (position != localPosition)
        {
            localPosition = position;
            MarkMoved();
        }
    }

    private protected void MarkMoved()
    {
        // What is below an old one is old already.
        if (!worldIsOld)
        {
            worldIsOld = true;
            foreach (var child in children)
            {
                child.MarkMoved();
            }
        }
    }

    private void Refresh()
    {
        Arrange();
        if (!worldIsOld)
        {
            return;
        }

        localToWorld = Matrix4x4.CreateScale(localScale) * Matrix4x4.CreateFromQuaternion(localRotation);
        localToWorld.Translation = localPosition;
        worldRotation = localRotation;
        if (Parent is not null)
        {
            localToWorld *= Parent.LocalToWorld;
            worldRotation = Parent.worldRotation * localRotation;
        }

        worldIsOld = false;
        inverseIsOld = true;
    }

    private Transform? FindChild(ReadOnlySpan<char> name)
    {
        foreach (var child in children)
        {
            if (name.SequenceEqual(child.Owner.Name))
            {
                return child;
            }
        }

        return null;
    }

    private static bool TryNormalise(Quaternion value, out Quaternion normalised)
    {
        var length = value.Length();
        normalised = value * (1 / length);
        return length > 1e-12f && float.IsFinite(length);
    }

    private static Vector3 Divide(Vector3 scale, Vector3 by) =>
        new(by.X == 0 ? 0 : scale.X / by.X, by.Y == 0 ? 0 : scale.Y / by.Y, by.Z == 0 ? 0 : scale.Z / by.Z);
}
