using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Tells where the match stands, as the last tick of a frame left it.</summary>
public abstract class GamemodeSimulationState(params IHcSessionState[] childStates) : HcSessionStateGroup(childStates)
{
    private readonly Borrowed borrowed = new();
    private Query gamemodeQuery = null!;
    private bool gamemodeStateChangedThisFrame = true;

    public delegate void GamemodeStateChangedCallback(GamemodeState state);

    /// <summary>Raised at most once a frame, after the rules have run. The first frame tells how everything begins.</summary>
    public event GamemodeStateChangedCallback? GamemodeStateChanged;

    /// <summary>None before the match exists.</summary>
    public GamemodeState CurrentGamemodeState { get; set; }

    /// <summary>Whether the match is decided, and only its end is shown.</summary>
    public bool IsOver => CurrentGamemodeState is GamemodeState.Outro or GamemodeState.Exit;

    public GamemodeResult CurrentGamemodeResult { get; set; }

    /// <summary>The seconds left in the state.</summary>
    public float CurrentGamemodeTimer { get; set; }

    public override void InitState(IHcSession session)
    {
        base.InitState(session);
        gamemodeQuery = session.EntityManager.Query<GamemodeComponent>();
        borrowed.Take(
            () => session.AddPostFinalFixedStepCallback(OnPostFinalFixedStep),
            () => session.RemovePostFinalFixedStepCallback(OnPostFinalFixedStep));
        borrowed.Take(() => session.AddPostEcsUpdateCallback(OnPostEcsUpdate), () => session.RemovePostEcsUpdateCallback(OnPostEcsUpdate));
    }

    public override void DestroyState(IHcSession session)
    {
        borrowed.Return(session);
        base.DestroyState(session);
    }

    private void OnPostFinalFixedStep(float fixedDeltaTime, uint simulationTick)
    {
        var state = GamemodeState.None;
        foreach (var gamemode in gamemodeQuery)
        {
            ref readonly var component = ref gamemode.Read<GamemodeComponent>();
            (state, CurrentGamemodeResult, CurrentGamemodeTimer) = (component.state, component.result, component.timer);
        }

        gamemodeStateChangedThisFrame |= state != CurrentGamemodeState;
        CurrentGamemodeState = state;
    }

    private void OnPostEcsUpdate()
    {
        if (gamemodeStateChangedThisFrame)
        {
            gamemodeStateChangedThisFrame = false;
            GamemodeStateChanged?.Invoke(CurrentGamemodeState);
        }
    }
}
