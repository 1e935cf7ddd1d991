using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Workshop;

/// <summary>Turns what authors wrote of entities into their components.</summary>
internal sealed class EntityBaker(ContentSystem content, ModelShelf models)
{
    private readonly Dictionary<string, Entity> names = [];

    public EntityManager Entities { get; } = new();

    /// <summary>Makes an entity that others may name. Its components come with <see cref="Convert"/>, when all names are known.</summary>
    public Entity Create(Vector3 at, Quaternion rotation, string? name = null)
    {
        var entity = Entities.Create();
        Entities.Add(entity, new Translation { Value = at });
        Entities.Add(entity, new Rotation { Value = rotation });
        if (name is not null)
        {
            names[name] = entity;
        }

        return entity;
    }

    public void Convert(Entity entity, JsonValue template, SourceFile file)
    {
        foreach (var json in template["components"].AsList())
        {
            file.Try(() =>
            {
                var authoring = Read(json);
                if (authoring is HcEntityAuthoringBase kind)
                {
                    kind.prefabGuid = Hash128Utility.GuidToHash128(file.Guid);
                }

                authoring.Convert(entity, Entities, new Context(this, file, json));
            }, json);
        }
    }

    private Authoring Read(JsonValue json)
    {
        var name = json["type"];
        var type = ContentTypes.Find(typeof(Authoring), name.AsText())
            ?? throw name.Error($"There is no authoring class '{name.AsText()}'.");
        var authoring = (Authoring)Activator.CreateInstance(type)!;
        new ObjectReader(FindAsset).Fill(authoring, json, "type");
        return authoring;
    }

    /// <summary>The asset that a text of a template names.</summary>
    public T Find<T>(JsonValue key) => (T)FindAsset(typeof(T), key);

    private object FindAsset(Type type, JsonValue key)
    {
        try
        {
            return Load(type, key.AsText());
        }
        catch (ContentException mistake) when (mistake.File is null)
        {
            throw key.Error(mistake.Reason, mistake);
        }
    }

    private object Load(Type type, string key)
    {
        if (type == typeof(Collider))
        {
            return new Collider { Shapes = [.. SolidShapes.Of(models[key].Parts.Where(part => part.Solid), Matrix4x4.Identity)] };
        }

        var asset = content.Load<object>(key).Now();
        return type.IsInstanceOfType(asset)
            ? asset
            : throw new ContentException($"'{key}' is a {asset.GetType().Name}, not a {type.Name}.");
    }

    private sealed class Context(EntityBaker baker, SourceFile file, JsonValue json) : IBakeContext
    {
        public T Asset<T>(string key)
        {
            try
            {
                return (T)baker.Load(typeof(T), key);
            }
            catch (ContentException mistake) when (mistake.File is null)
            {
                throw json.Error(mistake.Reason, mistake);
            }
        }

        public Entity EntityNamed(string name) =>
            baker.names.TryGetValue(name, out var entity) ? entity : throw json.Error($"There is no entity '{name}' here.");

        public void Warn(string message) => Console.WriteLine($"{json.File}({json.Line},{json.Column}): warning CONTENT: {message}");

        public void Fail(string message) => file.Report(json.Error(message));
    }
}
