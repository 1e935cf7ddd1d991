using System.Numerics;

namespace Zell.Clankers.Workshop;

/// <summary>The top of something solid, with room for a vehicle above it.</summary>
internal readonly record struct Floor(int Column, float Height, Vector3 Normal);

/// <summary>All floors of a level, how they hang together, and how far each is from the nearest wall or ledge.</summary>
internal sealed class FloorField
{
    /// <summary>-z, +x, +z and -x.</summary>
    public const int Directions = 4;

    /// <summary>Nobody asks for more.</summary>
    private const float MostClearance = 6;

    /// <summary>Tops that differ by less are at the same height.</summary>
    private const float Same = 0.01f;

    private static readonly int[] StepX = [0, 1, 0, -1];
    private static readonly int[] StepZ = [-1, 0, 1, 0];
    private static readonly float FlatNormalY = MathF.Cos(AgentSize.Slope * MathF.PI / 180);

    private readonly List<Floor> floors = [];

    /// <summary>Where the floors of each column begin, and where the last ones end.</summary>
    private readonly int[] first;

    private readonly int[] next;
    private readonly float[] clearances;

    public FloorField(SolidColumns solids)
    {
        Grid = solids.Grid;
        first = new int[Grid.Count + 1];
        for (var column = 0; column < Grid.Count; column++)
        {
            FindFloors(column, solids[column]);
            first[column + 1] = floors.Count;
        }

        next = new int[floors.Count * Directions];
        for (var index = 0; index < next.Length; index++)
        {
            next[index] = FindNext(floors[index / Directions], index % Directions);
        }

        clearances = new float[floors.Count];
        MeasureClearances();
    }

    public ColumnGrid Grid { get; }

    public int Count => floors.Count;

    public Floor this[int floor] => floors[floor];

    /// <summary>The floor beside another one; -1 where a wall or a ledge is.</summary>
    public int NextTo(int floor, int direction) => next[(floor * Directions) + direction];

    public float ClearanceOf(int floor) => clearances[floor];

    private void FindFloors(int column, ReadOnlySpan<SolidStretch> solids)
    {
        for (var index = 0; index < solids.Length; index++)
        {
            if (solids[index].Normal.Y >= FlatNormalY && HasRoom(solids, index))
            {
                floors.Add(new Floor(column, solids[index].Top, solids[index].Normal));
            }
        }
    }

    /// <summary>Whether a vehicle can stand on a solid. Of several with the same top only the first counts.</summary>
    private static bool HasRoom(ReadOnlySpan<SolidStretch> solids, int own)
    {
        var top = solids[own].Top;
        for (var other = 0; other < solids.Length; other++)
        {
            var isAbove = other != own && solids[other].Top > (other < own ? top - Same : top + Same);
            if (isAbove && solids[other].Low < top + AgentSize.Height)
            {
                return false;
            }
        }

        return true;
    }

    private int FindNext(in Floor floor, int direction)
    {
        var (x, z) = ((floor.Column % Grid.Width) + StepX[direction], (floor.Column / Grid.Width) + StepZ[direction]);
        if (Grid.ColumnAt(x, z) is not (>= 0 and var column))
        {
            return -1;
        }

        for (var candidate = first[column]; candidate < first[column + 1]; candidate++)
        {
            if (MathF.Abs(floors[candidate].Height - floor.Height) <= AgentSize.Step)
            {
                return candidate;
            }
        }

        return -1;
    }

    /// <summary>Every floor hands the wall or ledge that is nearest to it on to its neighbours.</summary>
    private void MeasureClearances()
    {
        Array.Fill(clearances, MostClearance);
        var nearest = new Vector2[floors.Count];
        var queue = new PriorityQueue<int, float>(floors.Count);
        for (var floor = 0; floor < floors.Count; floor++)
        {
            for (var direction = 0; direction < Directions; direction++)
            {
                if (NextTo(floor, direction) < 0)
                {
                    var step = new Vector2(StepX[direction], StepZ[direction]) * ColumnGrid.Cell;
                    Offer(floor, Grid.CentreOf(floors[floor].Column) + step);
                }
            }
        }

        while (queue.TryDequeue(out var floor, out var distance))
        {
            // Somebody may have handed on something nearer meanwhile.
            if (distance <= clearances[floor])
            {
                HandOn(floor);
            }
        }

        void HandOn(int floor)
        {
            for (var direction = 0; direction < Directions; direction++)
            {
                if (NextTo(floor, direction) is >= 0 and var neighbour)
                {
                    Offer(neighbour, nearest[floor]);
                    if (NextTo(neighbour, (direction + 1) % Directions) is >= 0 and var diagonal)
                    {
                        Offer(diagonal, nearest[floor]);
                    }
                }
            }
        }

        void Offer(int floor, Vector2 border)
        {
            var distance = Vector2.Distance(Grid.CentreOf(floors[floor].Column), border) - (ColumnGrid.Cell / 2);
            if (distance < clearances[floor])
            {
                (clearances[floor], nearest[floor]) = (distance, border);
                queue.Enqueue(floor, distance);
            }
        }
    }
}
