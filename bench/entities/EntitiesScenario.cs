/*
 * Times the entity runtime in two settings and prints a figure for each kind of work. A plain
 * EntityManager with 1,000 like entities serves for iteration and random access, where the time of
 * a call is divided by the count to give the cost per entity. A MatchWorld then serves for copying
 * a world and for whole ticks. The copies are measured before the first tick, so they hold the 300
 * bodies and no projectiles.
 */
using Zell.Engine.Entities;

namespace Zell.Clankers.Bench.Entities;

/// <summary>The entity runtime: how fast values are reached, and what a tick of a match-sized world costs.</summary>
public sealed class EntitiesScenario : IScenario
{
    private const int Count = 1_000;

    public string Name => "entities";

    public string Summary => "reading and writing components, saving a world, a tick of rules";

    public void Run()
    {
        var entities = new EntityManager();
        var handles = new Entity[Count];
        foreach (ref var handle in handles.AsSpan())
        {
            handle = entities.Create();
            entities.Add(handle, new Position());
            entities.Add(handle, new Velocity { Value = new(1, 0, 0) });
            entities.Add(handle, new Drag { Value = 0.5f });
        }

        var moving = entities.Query<Position, Velocity, Drag>();
        Figures.Print("iterate 3 components", Figures.Measure(() => MoveByChunk(moving)).Nanoseconds / Count, "ns");
        Figures.Print("iterate 3 components by row", Figures.Measure(() => MoveByRow(moving)).Nanoseconds / Count, "ns");

        // The handles are in order of creation until here. Shuffled, they make Write jump about in
        // memory, and the fixed seed gives the same order in each run with the same runtime.
        new Random(1).Shuffle(handles);
        Figures.Print("random write", Figures.Measure(() => Write(entities, handles)).Nanoseconds / Count, "ns");

        using var match = new MatchWorld();
        var saved = new EntityManager();
        // One call copies there and back, so the figure is for both directions together.
        var saving = Figures.Measure(() =>
        {
            EntityManager.Copy(match.Entities, saved);
            EntityManager.Copy(saved, match.Entities);
        });
        Figures.Print("save and restore", saving.Nanoseconds / 1_000, "us");

        // Ticks run on from one another without a reset. The warm-up of Figures.Measure takes the
        // world past its first ticks, in which no projectile ends yet.
        var tick = Figures.Measure(match.Tick);
        Figures.Print("tick", tick.Nanoseconds / 1_000, "us");
        Figures.Print("allocated per tick", tick.Bytes, "B");
    }

    /// <summary>
    /// Fetches the three columns once per chunk and then goes by index, where one index means the
    /// same entity in all three.
    /// </summary>
    private static void MoveByChunk(Query moving)
    {
        foreach (var chunk in moving.Chunks)
        {
            var positions = chunk.Write<Position>();
            var velocities = chunk.Read<Velocity>();
            var drags = chunk.Read<Drag>();
            for (var index = 0; index < positions.Length; index++)
            {
                positions[index].Value += velocities[index].Value * drags[index].Value;
            }
        }
    }

    /// <summary>
    /// Does the same sums as MoveByChunk but asks the row for each component, so the two figures
    /// differ by the cost of that access.
    /// </summary>
    private static void MoveByRow(Query moving)
    {
        foreach (var row in moving)
        {
            row.Write<Position>().Value += row.Read<Velocity>().Value * row.Read<Drag>().Value;
        }
    }

    private static void Write(EntityManager entities, Entity[] handles)
    {
        foreach (var handle in handles)
        {
            entities.Write<Drag>(handle).Value++;
        }
    }
}
