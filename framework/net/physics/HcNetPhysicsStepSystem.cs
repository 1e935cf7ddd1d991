using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// Steps the physics world once in each predicted tick, in place of the engine's own step, and gives the entities their places
/// when the last tick of an update has run. Rules that run before it push bodies, those after it see them moved.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public sealed class HcNetPhysicsStepSystem : EntitySystem
{
    private readonly Action<PhysicsWorld> runCallbacks;
    private readonly List<Action<PhysicsWorld>> callbacks = [];
    private readonly List<Action<PhysicsWorld>> postPhysicsCallbacks = [];

    public HcNetPhysicsStepSystem(World world) : base(world)
    {
        if (world.Find<PhysicsStepSystem>() is not { } step || world.Find<PhysicsExportSystem>() is not { } export)
        {
            throw new InvalidOperationException(
                "You need to create HcPhysicsStepSystem after the default physics systems have been created");
        }

        step.Enabled = export.Enabled = false;
        runCallbacks = _ => Run(callbacks);
    }

    /// <summary>The bodies as they are now. What is changed here before the step counts in the step.</summary>
    public PhysicsWorld PhysicsWorld => Build.PhysicsWorld;

    private PhysicsBuildSystem Build => World.System<PhysicsBuildSystem>();

    private bool IsLastTick => World.Find<HcNetClientSystem>() is null
        || Entities.Singleton<HcNetClientTime>() is var time && time.currentPredictionTick == time.targetPredictionTick;

    /// <summary>
    /// Calls back once in the next step, when the bodies have their new velocities and the contacts are known, but everything
    /// still stands in its old place.
    /// </summary>
    public void EnqueueCallback(Action<PhysicsWorld> callback) => callbacks.Add(callback);

    /// <summary>Calls back once after the next step. Callbacks run in the order in which they were queued.</summary>
    public void EnqueuePostPhysicsCallback(Action<PhysicsWorld> callback) => postPhysicsCallbacks.Add(callback);

    protected override void OnUpdate()
    {
        // The rules set damping, gravity and centre of mass on the entities, and move bodies.
        Build.RefreshMotion();
        PhysicsWorld.Refresh();
        PhysicsWorld.Step(Entities.Singleton<HcTime>().fixedDeltaTime, PhysicsSettings.Of(Entities), runCallbacks);
        Run(postPhysicsCallbacks);
        if (IsLastTick)
        {
            World.System<PhysicsExportSystem>().Export();
        }
    }

    private void Run(List<Action<PhysicsWorld>> queue)
    {
        try
        {
            foreach (var callback in queue)
            {
                callback(PhysicsWorld);
            }
        }
        finally
        {
            queue.Clear();
        }
    }
}
