/*
 * Models the load of a match with plain components and three systems, without physics or content.
 * The constructor makes 300 bodies, the first ten of them vehicles, and adds the systems to a
 * group that Tick updates. ShootSystem spawns projectiles, MoveSystem moves whatever has a
 * velocity, and HitSystem counts the projectiles down and records the ended ones. Spawning and
 * destroying go through the command buffer of EndOfTick, which is added to the group last.
 */
using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Bench.Entities;

internal struct Position : IComponent
{
    public Vector3 Value;
}

internal struct Velocity : IComponent
{
    public Vector3 Value;
}

internal struct Drag : IComponent
{
    public float Value;
}

/// <summary>
/// Only projectiles carry it, so HitSystem finds them by it.
/// </summary>
internal struct Life : IComponent
{
    public int TicksLeft;
}

/// <summary>
/// Tells vehicles from other bodies in the queries. With 16 and 4 floats it takes 80 bytes, which
/// makes a vehicle much larger to copy than a body without it.
/// </summary>
internal struct Handling : IComponent
{
    public Matrix4x4 Setup;
    public Vector4 State;
}

/// <summary>
/// Lies in a buffer on the vehicle, refilled in each tick. By names a projectile whose destruction
/// is requested in the same step, so it is no lasting reference.
/// </summary>
internal struct Hit : IBufferElement
{
    public Entity By;
    public float Strength;
}

/// <summary>A world of the size of a match, in which vehicles shoot: 10 of them, 290 other bodies and some projectiles.</summary>
internal sealed class MatchWorld : IDisposable
{
    private readonly World world = new("match");
    private readonly SimulationGroup group;

    public MatchWorld()
    {
        for (var index = 0; index < 300; index++)
        {
            var body = Entities.Create();
            Entities.Add(body, new Position());
            Entities.Add(body, new Velocity { Value = Vector3.UnitX });
            Entities.Add(body, new Drag { Value = 0.9f });
            if (index < 10)
            {
                Entities.Add(body, new Handling { Setup = Matrix4x4.Identity, State = Vector4.One });
                Entities.AddBuffer<Hit>(body);
            }
        }

        group = world.GetOrCreate<SimulationGroup>();
        group.Add(world.GetOrCreate<ShootSystem>());
        group.Add(world.GetOrCreate<MoveSystem>());
        group.Add(world.GetOrCreate<HitSystem>());
        group.Add(world.GetOrCreate<EndOfTick>());
    }

    public EntityManager Entities => world.Entities;

    public void Tick() => group.Update();

    public void Dispose() => world.Dispose();

    private sealed class EndOfTick(World world) : CommandBufferSystem(world);

    /// <summary>Spawns a projectile for each vehicle, to live for three ticks.</summary>
    private sealed class ShootSystem(World world) : EntitySystem(world)
    {
        private readonly Query vehicles = world.Query<Handling, Position>();

        protected override void OnUpdate()
        {
            // The loop walks a query meanwhile, so new entities are recorded as commands and not
            // created on the spot. Ten vehicles make ten projectiles a tick.
            var commands = World.System<EndOfTick>().Commands;
            foreach (var row in vehicles)
            {
                var projectile = commands.Create();
                commands.Add(projectile, row.Read<Position>());
                commands.Add(projectile, new Velocity { Value = Vector3.UnitZ });
                commands.Add(projectile, new Life { TicksLeft = 3 });
            }
        }
    }

    private sealed class MoveSystem(World world) : EntitySystem(world)
    {
        /// <summary>
        /// Matches bodies and projectiles alike, as both have the two components.
        /// </summary>
        private readonly Query moving = world.Query<Position, Velocity>();

        protected override void OnUpdate()
        {
            foreach (var row in moving)
            {
                row.Write<Position>().Value += row.Read<Velocity>().Value * (1 / 30f);
            }
        }
    }

    /// <summary>Projectiles that end leave a hit on the first vehicle.</summary>
    private sealed class HitSystem(World world) : EntitySystem(world)
    {
        private readonly Query projectiles = world.Query<Life>();
        private readonly Query vehicles = world.Query<Handling>();

        protected override void OnUpdate()
        {
            // Takes the first vehicle without a check, so the world must hold at least one. The
            // constructor sees to that.
            var hits = Entities.Buffer<Hit>(vehicles.First);
            // Drops the hits of the tick before; otherwise the buffer would grow for as long as
            // ticks are measured.
            hits.Clear();
            foreach (var row in projectiles)
            {
                // Counts down before it compares: 3 becomes 2, 1 and then 0, where the projectile
                // ends. As ten are spawned a tick, ten also end in each tick once the first have
                // run out.
                if (--row.Write<Life>().TicksLeft == 0)
                {
                    hits.Add(new Hit { By = row.Entity, Strength = 1 });
                    World.System<EndOfTick>().Commands.Destroy(row.Entity);
                }
            }
        }
    }
}
