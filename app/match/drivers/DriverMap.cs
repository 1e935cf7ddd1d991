using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;

namespace Zell.Clankers.App;

/// <summary>A level in squares, and the way over them. Drivers go round what they can't climb, or jump onto it.</summary>
internal sealed class DriverMap
{
    /// <summary>Levels like whole numbers. So the middles of squares lie beside the edges of things.</summary>
    private const float CellSize = 1.9f;

    private const int Columns = 64;
    private const int Rows = 46;
    private const int Directions = 8;
    private const float HighestJump = 1.4f;
    private const float CostOfJump = 12;
    private const float CostOfWall = 2;

    /// <summary>Lower than any step that stops a vehicle.</summary>
    private const float Clearance = 0.15f;

    private static readonly CollisionFilter Ground = new((uint)PhysicsCategories.Everything, (uint)PhysicsCategories.Level);

    private readonly Vector3[] places = new Vector3[Columns * Rows];

    /// <summary>What it costs to drive on from each square in each direction.</summary>
    private readonly float[] costs = new float[Columns * Rows * Directions];

    private readonly float[] ways = new float[Columns * Rows];
    private readonly int[] next = new int[Columns * Rows];
    private readonly PriorityQueue<int, float> open = new(Columns * Rows);

    public DriverMap(PhysicsWorld physics)
    {
        for (var cell = 0; cell < places.Length; cell++)
        {
            // The same from both ends of the level, or one team would have the better map.
            var (column, row) = ((cell % Columns) + 0.5f - (Columns / 2), (cell / Columns) + 0.5f - (Rows / 2));
            var above = new Vector3(column * CellSize, 20, row * CellSize);
            var below = above with { Y = -20 };
            var ground = physics.RayCast(new RayInput(above, below, Ground), out var hit) ? hit.Position : below;
            places[cell] = ground + new Vector3(0, Clearance, 0);
        }

        for (var edge = 0; edge < costs.Length; edge++)
        {
            costs[edge] = CostOf(physics, edge / Directions, edge % Directions);
        }

        for (var cell = 0; cell < places.Length; cell++)
        {
            var isAtWall = costs.AsSpan(cell * Directions, Directions).ContainsAnyInRange(CostOfJump, float.PositiveInfinity);
            for (var direction = 0; direction < Directions && isAtWall; direction++)
            {
                costs[(cell * Directions) + direction] += CostOfWall;
            }
        }
    }

    /// <summary>Finds the way from one place to another.</summary>
    public void Plan(Vector3 from, Vector3 goal)
    {
        var (start, end) = (CellAt(from), CellAt(goal));
        Array.Fill(ways, float.PositiveInfinity);
        Array.Fill(next, end);
        ways[end] = 0;
        open.Clear();
        open.Enqueue(end, 0);
        while (open.TryDequeue(out var cell, out var way) && cell != start)
        {
            for (var direction = 0; direction < Directions && way <= ways[cell]; direction++)
            {
                // The way is found from its end, so the square beside comes before this one.
                if (Neighbour(cell, direction) is >= 0 and var before
                    && way + costs[(before * Directions) + ((direction + 4) % Directions)] is var total
                    && total < ways[before])
                {
                    (ways[before], next[before]) = (total, cell);
                    open.Enqueue(before, total);
                }
            }
        }
    }

    /// <summary>A place some squares further on the planned way, and whether one must jump to get there.</summary>
    public Vector3 Follow(Vector3 position, int steps, out bool isJump)
    {
        isJump = false;
        var cell = CellAt(position);
        for (var step = 0; step < steps; step++)
        {
            isJump |= ways[cell] - ways[next[cell]] is >= CostOfJump and < float.PositiveInfinity;
            cell = next[cell];
        }

        return places[cell];
    }

    private static int CellAt(Vector3 position)
    {
        var column = Math.Clamp((int)MathF.Floor(position.X / CellSize) + (Columns / 2), 0, Columns - 1);
        var row = Math.Clamp((int)MathF.Floor(position.Z / CellSize) + (Rows / 2), 0, Rows - 1);
        return (row * Columns) + column;
    }

    /// <summary>The square beside another one, or -1 at the end of the map. Odd directions are diagonal.</summary>
    private static int Neighbour(int cell, int direction)
    {
        var column = (cell % Columns) + (direction is 0 or 1 or 7 ? 1 : direction is 3 or 4 or 5 ? -1 : 0);
        var row = (cell / Columns) + (direction is 1 or 2 or 3 ? 1 : direction is 5 or 6 or 7 ? -1 : 0);
        return column is >= 0 and < Columns && row is >= 0 and < Rows ? (row * Columns) + column : -1;
    }

    private float CostOf(PhysicsWorld physics, int cell, int direction)
    {
        if (Neighbour(cell, direction) is not (>= 0 and var other) || places[other].Y - places[cell].Y > HighestJump)
        {
            return float.PositiveInfinity;
        }

        var isBlocked = physics.RayCast(new RayInput(places[cell], places[other], Ground), out var hit) && hit.Normal.Y < 0.5f;
        return isBlocked ? CostOfJump : direction % 2 == 0 ? 1 : 1.4f;
    }
}
