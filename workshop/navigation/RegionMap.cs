using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Workshop;

/// <summary>Ground in one plane.</summary>
/// <param name="Point">Some point of it.</param>
/// <param name="Normal">The way up from it.</param>
internal sealed record Region(Vector3 Point, Vector3 Normal)
{
    /// <summary>Its outline, and those of its holes. The region lies to the left of them.</summary>
    public List<List<Piece>> Loops { get; } = [];

    public float HeightAt(Vector2 place) => Vectors.HeightOnPlane(Point, Normal, place.X, place.Y);
}

/// <summary>Sorts the floors that a vehicle's middle can reach into regions.</summary>
internal sealed class RegionMap
{
    /// <summary>How far a floor may lie off its region's plane.</summary>
    private const float MostOff = 0.1f;

    private const float LevelNormalY = 0.9999f;

    private readonly FloorField field;
    private readonly int[] regionOf;
    private readonly List<Region> regions = [];

    public RegionMap(FloorField field)
    {
        this.field = field;
        regionOf = new int[field.Count];
        Array.Fill(regionOf, -1);

        // Level ground first: the foot of a ramp belongs to it.
        FindRegions(LevelNormalY);
        FindRegions(leastNormalY: 0);
        for (var region = 0; region < regions.Count; region++)
        {
            while (RemovePinch(region))
            {
            }
        }
    }

    public IReadOnlyList<Region> Regions => regions;

    /// <summary>The number of a floor's region; -1 for none.</summary>
    public int RegionOf(int floor) => regionOf[floor];

    public IEnumerable<int> FloorsOf(int region) => Enumerable.Range(0, field.Count).Where(floor => regionOf[floor] == region);

    private void FindRegions(float leastNormalY)
    {
        for (var floor = 0; floor < field.Count; floor++)
        {
            if (IsWanted(floor) && field[floor].Normal.Y >= leastNormalY)
            {
                var place = field.Grid.CentreOf(field[floor].Column);
                regions.Add(new Region(new Vector3(place.X, field[floor].Height, place.Y), field[floor].Normal));
                Spread(floor);
            }
        }
    }

    /// <summary>Gives the newest region all floors that lie in its plane, from one floor to the next.</summary>
    private void Spread(int start)
    {
        var region = regions[^1];
        var queue = new Queue<int>();
        Take(start);
        while (queue.TryDequeue(out var floor))
        {
            for (var direction = 0; direction < FloorField.Directions; direction++)
            {
                if (field.NextTo(floor, direction) is >= 0 and var next && IsWanted(next)
                    && MathF.Abs(region.HeightAt(field.Grid.CentreOf(field[next].Column)) - field[next].Height) <= MostOff)
                {
                    Take(next);
                }
            }
        }

        void Take(int floor)
        {
            regionOf[floor] = regions.Count - 1;
            queue.Enqueue(floor);
        }
    }

    private bool IsWanted(int floor) => regionOf[floor] < 0 && field.ClearanceOf(floor) >= AgentSize.Radius;

    /// <summary>Where two columns of a region touch at a corner only, its outline would cross itself there: one of them goes.</summary>
    private bool RemovePinch(int region)
    {
        var isFound = false;
        var floors = FloorsOf(region).ToArray();
        var columns = floors.Select(floor => field[floor].Column).ToHashSet();
        foreach (var floor in floors)
        {
            var column = field[floor].Column;
            if (IsPinched(column, -1) || IsPinched(column, 1))
            {
                regionOf[floor] = -1;
                columns.Remove(column);
                isFound = true;
            }
        }

        return isFound;

        bool IsPinched(int column, int side) => columns.Contains(column + field.Grid.Width + side)
            && !columns.Contains(column + field.Grid.Width)
            && !columns.Contains(column + side);
    }
}
