using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Workshop;

/// <summary>Makes the entities of a level: the ground and everything solid on it as one body, then what the file places.</summary>
internal sealed class LevelBaker(SourceFile file, LevelSource level, ModelShelf models, EntityBaker baker)
{
    public void Bake(IReadOnlyDictionary<string, EntityTemplate> templates)
    {
        file.Try(AddGround);
        var placed = new List<(Twin<PlacedTemplate> Twin, Entity Entity)>();
        foreach (var twin in Twins.Of(level.Entities, level.Twins, placed => placed.Single))
        {
            file.Try(() => placed.Add((twin, Create(twin))));
        }

        foreach (var (twin, entity) in placed)
        {
            file.Try(() =>
            {
                var template = templates[twin.Thing.Template];
                baker.Convert(entity, template.Fill(twin.Thing, twin.IsSecond), template.File);
            });
        }

        MarkNetEntities(placed);
        var isWhole = file.Mistakes.Count == 0 && placed.All(thing => templates[thing.Twin.Thing.Template].File.Mistakes.Count == 0);
        foreach (var mistake in isWhole ? LevelCheck.FindMistakes(baker.Entities) : [])
        {
            file.Report((file.Json.Find("entities") ?? file.Json).Error(mistake));
        }
    }

    private void AddGround()
    {
        var shapes = new List<ConvexShape>();
        foreach (var (piece, turn) in Twins.Of(level.Pieces, level.Twins, piece => piece.Single))
        {
            shapes.AddRange(SolidShapes.Of([piece], turn));
        }

        foreach (var (placed, turn) in Twins.Of(level.Models, level.Twins, placed => placed.Single))
        {
            var solids = models[placed.Model].Parts.Where(part => part.Solid);
            shapes.AddRange(SolidShapes.Of(solids, PartPlaces.Upright(placed.At, placed.Turn) * turn));
        }

        var ground = baker.Create(Vector3.Zero, Quaternion.Identity);
        var filter = new CollisionFilter((uint)PhysicsCategories.Level, (uint)PhysicsCategories.Everything);
        baker.Entities.Add(ground, new PhysicsCollider { Value = new Collider { Shapes = [.. shapes], Filter = filter } });
    }

    private Entity Create(Twin<PlacedTemplate> twin)
    {
        var place = PartPlaces.Upright(twin.Thing.At, twin.Thing.Turn) * twin.Turn;
        var name = twin.Thing.Name is { } own && twin.IsSecond ? own + "'" : twin.Thing.Name;
        return baker.Create(place.Translation, Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(place)), name);
    }

    /// <summary>Server and clients give the replicated entities of a level their ids by these marks, each for itself.</summary>
    private void MarkNetEntities(List<(Twin<PlacedTemplate> Twin, Entity Entity)> placed)
    {
        var entities = baker.Entities;
        var counts = new Dictionary<string, int>();
        foreach (var (twin, entity) in placed)
        {
            var name = twin.Thing.Template;
            var number = counts[name] = counts.GetValueOrDefault(name) + 1;
            if (entities.Has<HcNetEntity>(entity))
            {
                var hash = Fnv.Hash64($"{file.Guid}/{name}/{number}");
                entities.Add(entities.Create(), new HcNetPreExistingEntity { netEntity = entity, uniqueHash = hash });
            }
        }
    }
}
