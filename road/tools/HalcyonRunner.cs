using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Road;

/// <summary>Runs a session in a scene in which something is tried out.</summary>
public abstract class BaseHalcyonRunner : Behaviour
{
    public IHcSession? Session { get; protected set; }

    public abstract void Init();

    public abstract void End();
}

/// <summary>A single player in a session of which the scene says what is in it: no menus, no level, no network.</summary>
public sealed class HalcyonRunner : BaseHalcyonRunner
{
    public const string PlayerArchetypeName = "Clankers Player";

    public SimulationSessionStateFactory simulationFactory = null!;
    public HcSceneObjectPresentationStateFactory presentationFactory = null!;
    public GameObserverStateFactory observerFactory = null!;
    public GamePlayerStateFactory playerFactory = null!;

    public override void Init()
    {
        if (Session is not null)
        {
            EngineLog.Error("Halcyon Session already started!");
            return;
        }

        Session = new HcSession(SimulationSystemOrder.All);
        Session.Initialise("Clankers Simulation");
        Session.CreateAndAddSessionState<SimulationSessionState>(simulationFactory);
        Session.CreateAndAddSessionState<GamePlayContainerState>();
        Session.CreateAndAddSessionState<HcSceneObjectPresentationState>(presentationFactory);
        var archetype = new HcPlayerArchetype();
        archetype.AddObserverStateFactory<GameObserverState>(observerFactory);
        archetype.AddPlayerStateFactory<GamePlayerState>(playerFactory);
        Session.RegisterPlayerArchetype(PlayerArchetypeName, archetype);
        LevelHalcyonRunner.CreatePlayer(Session, PlayerArchetypeName, vehicleIndex: 0).GetPlayerState<GamePlayerState>()!.SetReady();
    }

    public override void End()
    {
        // With the program the session has ended already.
        if (Session is { IsInitialised: true })
        {
            Session.Dispose();
        }

        Session = null;
    }

    protected override void OnDestroy() => End();
}
