using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Content;

/// <summary>
/// Reads scene objects: <c>{"name", "tag", "layer", "active", "position", "rotation", "scale", "behaviours": [{"type", fields}],
/// "children": [...]}</c>, all optional but the name. Rotations are Euler degrees. With a "rect" the object is a rectangle of the
/// interface: <c>{"anchorMin", "anchorMax", "pivot", "position", "size"}</c>, or "anchor" for both anchors and the pivot at once.
/// </summary>
/// <remarks>
/// A field for an object or a behaviour is a path from the object that has it ("Wheels/Left", "../Door"), or the key of another
/// template. An object with a "template" is a copy of that one, with a name of its own; what else it says is changed in the copy,
/// and a child that is named like one there changes that one.
/// </remarks>
internal sealed class SceneTemplateReader(ContentFile file)
{
    private static readonly string[] Known =
        ["name", "tag", "layer", "active", "position", "rotation", "scale", "behaviours", "children", "template", "rect"];

    private static readonly string[] KnownOfRect = ["anchor", "anchorMin", "anchorMax", "pivot", "position", "size"];
    private static readonly Type[] OnRectangles = [typeof(Graphic), typeof(ClipArea), typeof(CanvasRoot), typeof(Layout)];

    private readonly List<(Behaviour Behaviour, JsonValue Json)> toFill = [];
    private readonly Mistakes mistakes = new();

    /// <summary>A mistake for which an object or a behaviour may be missing: that it can't be found is none of its own.</summary>
    private ContentException? gap;

    public static SceneObject Read(ContentFile file)
    {
        var reader = new SceneTemplateReader(file);
        var top = reader.Build(file.ReadJson(), null);
        reader.FillBehaviours();
        return top;
    }

    /// <summary>Reads <c>{"name", "objects": [...]}</c>; without a name the scene is called as its key ends.</summary>
    public static SceneTemplate ReadScene(ContentFile file)
    {
        var json = file.ReadJson();
        var name = json.Find("name")?.AsText() ?? file.Location.PrimaryKey.Split('/')[^1];
        var reader = new SceneTemplateReader(file);
        var roots = SceneObject.CreateTemplate(name);
        foreach (var root in json["objects"].AsList())
        {
            reader.Build(root, roots);
        }

        reader.FillBehaviours();
        return new SceneTemplate(name, roots);
    }

    private SceneObject Build(JsonValue json, SceneObject? parent, bool isCopied = false)
    {
        var template = json.Find("template");
        SceneObject? built = null;
        mistakes.Try(() => built = template is not null
            ? Copy((SceneObject)file.FindAsset(typeof(SceneObject), template), parent)
            : isCopied ? parent!.Transform.Children.FirstOrDefault(child => child.Owner.Name == json.Find("name")?.AsText())?.Owner : null);
        isCopied = template is not null || built is not null;

        // Also for what can't be copied, so that mistakes in the rest are told, too.
        built ??= new SceneObject("", json.Find("rect") is null ? new Transform() : new RectTransform(), parent, null);
        mistakes.Try(() => Describe(built, json));
        foreach (var behaviour in ListOf(json, "behaviours"))
        {
            mistakes.Try(() => toFill.Add((FindOrAdd(built, behaviour["type"]), behaviour)));
        }

        foreach (var child in ListOf(json, "children"))
        {
            Build(child, built, isCopied);
        }

        return built;
    }

    private IReadOnlyList<JsonValue> ListOf(JsonValue json, string member)
    {
        IReadOnlyList<JsonValue> items = [];
        mistakes.Try(() => items = json.Find(member)?.AsList() ?? []);
        return items;
    }

    private static void Describe(SceneObject built, JsonValue json)
    {
        Check(json, "A scene object", Known);
        built.Name = json["name"].AsText();
        built.Tag = json.Find("tag")?.AsText() ?? built.Tag;
        built.Layer = json.Find("layer")?.AsInt() ?? built.Layer;
        built.IsActive = json.Find("active")?.AsBool() ?? built.IsActive;
        Place(built.Transform, json);
        if (json.Find("rect") is { } rect)
        {
            Place(built.Transform as RectTransform ?? throw rect.Error($"'{built.Name}' is no rectangle."), rect);
        }
    }

    private static SceneObject Copy(SceneObject template, SceneObject? parent)
    {
        var copy = new ObjectCopier().CopyTree(template);
        copy.Transform.Attach(parent?.Transform);
        return copy;
    }

    private static void Place(Transform transform, JsonValue json)
    {
        if (json.Find("position") is { } position)
        {
            transform.LocalPosition = new Vector3(position.AsFloats(3));
        }

        if (json.Find("rotation") is { } rotation)
        {
            transform.LocalRotation = Quaternion.FromEuler(new Vector3(rotation.AsFloats(3)));
        }

        if (json.Find("scale") is { } scale)
        {
            transform.LocalScale = scale.IsNumber ? new Vector3(scale.AsFloat()) : new Vector3(scale.AsFloats(3));
        }
    }

    private static void Place(RectTransform rect, JsonValue json)
    {
        Check(json, "A rectangle", KnownOfRect);
        var anchor = Read("anchor");
        rect.AnchorMin = Read("anchorMin") ?? anchor ?? rect.AnchorMin;
        rect.AnchorMax = Read("anchorMax") ?? anchor ?? rect.AnchorMax;
        rect.Pivot = Read("pivot") ?? anchor ?? rect.Pivot;
        rect.AnchoredPosition = Read("position") ?? rect.AnchoredPosition;
        rect.SizeDelta = Read("size") ?? rect.SizeDelta;

        Vector2? Read(string member) => json.Find(member) is { } pair ? new Vector2(pair.AsFloats(2)) : null;
    }

    private static void Check(JsonValue json, string what, string[] known)
    {
        foreach (var (name, value) in json.Members)
        {
            if (!known.Contains(name))
            {
                throw value.Error($"{what} has no '{name}'. It has {string.Join(", ", known)}.");
            }
        }
    }

    /// <summary>Of several behaviours of one class, the first that the file says is the first of the object, and so on.</summary>
    private Behaviour FindOrAdd(SceneObject owner, JsonValue typeName)
    {
        var type = ContentTypes.Find(typeof(Behaviour), typeName.AsText())
            ?? throw typeName.Error($"There is no behaviour '{typeName.AsText()}'.");
        if (owner.Transform is not RectTransform && OnRectangles.Any(type.IsAssignableTo))
        {
            throw mistakes.First ?? typeName.Error($"A {type.Name} covers a rectangle, but '{owner.Name}' has no \"rect\".");
        }

        return owner.Behaviours.FirstOrDefault(known => known.GetType() == type && !toFill.Exists(said => said.Behaviour == known))
            ?? owner.Add(type);
    }

    /// <summary>Last, since fields may refer to any object of the file.</summary>
    private void FillBehaviours()
    {
        gap = mistakes.First;
        foreach (var (behaviour, json) in toFill)
        {
            var reader = new ObjectReader((type, value) => FindReference(behaviour.Owner, type, value));
            mistakes.Try(() => reader.Fill(behaviour, json, "type"));
        }

        mistakes.Throw();
    }

    private object FindReference(SceneObject from, Type type, JsonValue value)
    {
        if (type.IsAssignableTo(typeof(DataAsset)))
        {
            return file.FindAsset(type, value);
        }

        var path = value.AsText();
        if (from.Transform.Find(path) is { } found)
        {
            return type == typeof(SceneObject) ? found.Owner : Part(found.Owner, type, value);
        }

        // Labels are the folders of content: what lies in none was meant as a path.
        if (!file.Knows(path) && !file.Knows(path.Split('/')[0]))
        {
            throw gap ?? Lost(from.Transform, value);
        }

        var template = (SceneObject)file.FindAsset(typeof(SceneObject), value);
        return type == typeof(SceneObject) ? template : Part(template, type, value);
    }

    /// <summary>Tells which object of a path isn't there.</summary>
    private static ContentException Lost(Transform from, JsonValue path)
    {
        var (at, names) = (from, new Queue<string>(path.AsText().Split('/')));
        while (at.Find(names.Peek()) is { } next)
        {
            (at, _) = (next, names.Dequeue());
        }

        var children = at.Children.Select(child => child.Owner.Name).DefaultIfEmpty("none");
        return path.Error($"'{at.Owner.Name}' has no child '{names.Peek()}'. It has {string.Join(", ", children)}.");
    }

    private object Part(SceneObject owner, Type type, JsonValue value)
    {
        if (owner.Transform.GetType().IsAssignableTo(type))
        {
            return owner.Transform;
        }

        return owner.Behaviours.FirstOrDefault(behaviour => behaviour.GetType().IsAssignableTo(type))
            ?? throw gap ?? value.Error($"'{owner.Path}' has no {type.Name}.");
    }
}
