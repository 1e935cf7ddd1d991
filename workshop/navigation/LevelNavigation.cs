using System.Numerics;
using System.Text.Json;
using Zell.Engine.Content;
using Zell.Engine.Navigation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Workshop;

/// <summary>
/// Finds where vehicles can drive in a level, and says so when they can't get from each place that matters to every other. Whatever
/// the level places from "templates/props" gets pushed away, and is no obstacle.
/// </summary>
internal sealed class LevelNavigation(LevelSource level, ModelShelf models)
{
    private const string Barrier = "templates/level/barrier";
    private const string SpawnPoint = "templates/level/spawn-point";

    /// <summary>How far from the mesh a place may be: a coin lies close to a wall, and half a metre above the ground.</summary>
    private const float Reach = 3;

    private const int LargestGround = 250_000;

    private static readonly string[] Goals = [SpawnPoint, "templates/level/coin-point", "templates/level/drop-zone"];
    private static readonly JsonSerializerOptions Format = new() { IncludeFields = true };

    /// <summary>What decides besides the level's own file.</summary>
    public IEnumerable<byte[]> Sources =>
        level.Models.Select(placed => placed.Model).Distinct().Select(key => models[key].File!.Bytes);

    public byte[] Build()
    {
        var starts = PlacesOf(SpawnPoint).Select(place => place.At).ToArray();
        var mesh = NavigationBuilder.Build(BearableSolids(), starts);
        CheckWays(mesh);
        var surface = NavigationSurface.Of(mesh);
        return JsonSerializer.SerializeToUtf8Bytes(
            new { type = nameof(NavigationSurface), surface.vertices, surface.corners, surface.areas, surface.links }, Format);
    }

    /// <summary>The solids, unless looking for ways between them would take more memory than a usual machine has.</summary>
    private IEnumerable<ConvexShape> BearableSolids()
    {
        var (lowest, highest) = (Vector3.Zero, Vector3.Zero);
        foreach (var (place, solid) in Solids())
        {
            lowest = solid.Points.Aggregate(lowest, Vector3.Min);
            highest = solid.Points.Aggregate(highest, Vector3.Max);
            var (width, depth) = (highest.X - lowest.X, highest.Z - lowest.Z);
            if (width * depth > LargestGround)
            {
                throw place.Error($"With this the level is {width:0} m wide and {depth:0} m deep. It may have {LargestGround} square metres.");
            }

            yield return solid;
        }
    }

    private IEnumerable<(JsonValue Place, ConvexShape Solid)> Solids()
    {
        foreach (var (piece, turn) in Twins.Of(level.Pieces, level.Twins, piece => piece.Single))
        {
            foreach (var shape in SolidShapes.Of([piece], turn))
            {
                yield return (piece.Json!, shape);
            }
        }

        foreach (var (placed, turn) in Twins.Of(level.Models, level.Twins, placed => placed.Single))
        {
            var solids = models[placed.Model].Parts.Where(part => part.Solid);
            foreach (var shape in SolidShapes.Of(solids, PartPlaces.Upright(placed.At, placed.Turn) * turn))
            {
                yield return (placed.Json!, shape);
            }
        }

        foreach (var (placed, place) in Placed(Barrier))
        {
            var corners = ConvexShape.Box(new Vector3(placed.Values["size"].AsFloats(3))).Points;
            yield return (placed.Json, new ConvexShape([.. corners.Select(corner => Vector3.Transform(corner, place))]));
        }
    }

    /// <summary>Vehicles must get from each place to every other without jumping.</summary>
    private void CheckWays(NavigationMesh mesh)
    {
        const AreaMask WithoutJumps = AreaMask.Ground | AreaMask.Costly | AreaMask.Drop;
        var (finder, path) = (new PathFinder(mesh), new NavigationPath());
        var places = Goals.SelectMany(PlacesOf).ToArray();
        var start = new MeshPoint(Vector3.Zero, -1);
        foreach (var (thing, at) in places)
        {
            if (!mesh.TryPlace(at, Reach, WithoutJumps, out var place))
            {
                throw thing.Json.Error($"No vehicle can drive to {at}.");
            }

            start = start.Triangle < 0 ? place : start;
            if (!IsWay(start, place) || !IsWay(place, start))
            {
                throw thing.Json.Error($"There is no way without a jump between {start.Position} and {at}.");
            }
        }

        bool IsWay(MeshPoint from, MeshPoint to) =>
            from.Triangle == to.Triangle || (finder.TryFind(from, to, WithoutJumps, path) && !path.IsPartial);
    }

    private IEnumerable<(PlacedTemplate Thing, Vector3 At)> PlacesOf(string template) =>
        Placed(template).Select(placed => (placed.Thing, placed.Place.Translation));

    private IEnumerable<(PlacedTemplate Thing, Matrix4x4 Place)> Placed(string template) =>
        Twins.Of(level.Entities.Where(placed => placed.Template == template), level.Twins, placed => placed.Single)
            .Select(twin => (twin.Thing, PartPlaces.Upright(twin.Thing.At, twin.Thing.Turn) * twin.Turn));
}
