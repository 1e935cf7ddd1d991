using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench;

/// <summary>
/// What the rules of a tick cost, and 13 of them from a state that is put back: a client computes as many in a frame, on a phone if
/// need be.
/// </summary>
internal sealed class PredictionWindow(HcSession session)
{
    private const int Ticks = 13;

    private readonly HcNetEntityPredictionGroup rules = session.SimulationWorld.System<HcNetEntityPredictionGroup>();
    private readonly PhysicsWorld physics = session.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;
    private readonly EntityManager savedEntities = new();
    private RigidBody[] savedBodies = [];
    private BodyVelocity[] savedVelocities = [];
    private BodyMotion[] savedMotions = [];

    /// <summary>From here on all ticks are measured.</summary>
    public void Save()
    {
        EntityManager.Copy(session.EntityManager, savedEntities);
        savedBodies = physics.Bodies.ToArray();
        savedVelocities = physics.Velocities.ToArray();
        savedMotions = physics.Motions.ToArray();
    }

    /// <summary>Prints what the ticks cost.</summary>
    /// <param name="ticksInLap">After so many ticks in a row the state is put back, so that everything stays in its place.</param>
    /// <param name="beforeTick">Gets the number of each tick, counted from the saved state.</param>
    public void Measure(int ticksInLap, Action<int>? beforeTick = null)
    {
        // The longer one first: after it all code has run often enough to be at its fastest.
        var window = Figures.Measure(() =>
        {
            Restore();
            for (var count = 0; count < Ticks; count++)
            {
                beforeTick?.Invoke(count);
                rules.Update();
            }
        });

        var tick = MeasureTick(ticksInLap, beforeTick);
        Figures.Print("predicted tick", tick.Milliseconds, "ms");
        Figures.Print("13 ticks", window.Milliseconds, "ms");
        Figures.Print("allocated per tick", tick.Bytes, "B");
    }

    public Cost MeasureTick(int ticksInLap, Action<int>? beforeTick = null)
    {
        var ticks = 0;
        return Figures.Measure(() =>
        {
            if (ticks % ticksInLap == 0)
            {
                Restore();
            }

            beforeTick?.Invoke(ticks % ticksInLap);
            ticks++;
            rules.Update();
        });
    }

    private void Restore()
    {
        EntityManager.Copy(savedEntities, session.EntityManager);
        savedBodies.CopyTo(physics.Bodies);
        savedVelocities.CopyTo(physics.Velocities);
        savedMotions.CopyTo(physics.Motions);
        physics.Refresh();
    }
}
