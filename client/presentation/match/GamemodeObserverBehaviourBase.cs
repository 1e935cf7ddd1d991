using Zell.Clankers.Simulation;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// A part of a game mode's display. It hears of each phase of the match that begins or ends: first the events that its template
/// wires, then its own methods.
/// </summary>
public abstract class GamemodeObserverBehaviourBase : Behaviour
{
    public SceneEvent? WaitingStateEntered;
    public SceneEvent? WaitingStateExited;
    public SceneEvent? IntroStateEntered;
    public SceneEvent? IntroStateExited;
    public SceneEvent? CountdownStateEntered;
    public SceneEvent? CountdownStateExited;
    public SceneEvent? PlayingStateEntered;
    public SceneEvent? PlayingStateExited;
    public SceneEvent? OutroStateEntered;
    public SceneEvent? OutroStateExited;

    private GamemodeSimulationState? gamemode;

    /// <summary>None before the display belongs to a match.</summary>
    public GamemodeState CurrentGamemodeState { get; private set; }

    /// <summary>The seconds left in the phase.</summary>
    public float CurrentGamemodeTimer => gamemode?.CurrentGamemodeTimer ?? 0;

    public GamemodeResult CurrentGamemodeResult => gamemode?.CurrentGamemodeResult ?? GamemodeResult.None;

    public GamemodeObserverState ObserverState { get; private set; } = null!;

    /// <summary>Once, when the display has been made. A phase that lasts already begins for it now.</summary>
    public virtual void Init(IHcSession session, GamemodeObserverState observerState)
    {
        ObserverState = observerState;
        gamemode = session.GetSessionState<GamemodeSimulationState>()
            ?? throw new InvalidOperationException($"'{Owner.Path}' shows a game mode, but the session has none.");
        gamemode.GamemodeStateChanged += OnGamemodeStateChange;
        OnGamemodeStateChange(gamemode.CurrentGamemodeState);
    }

    protected override void OnDestroy()
    {
        if (gamemode is not null)
        {
            gamemode.GamemodeStateChanged -= OnGamemodeStateChange;
        }
    }

    protected virtual void OnGamemodeStateChange(GamemodeState state)
    {
        var previous = CurrentGamemodeState;
        CurrentGamemodeState = state;
        Exit(previous);
        Enter(state);
    }

    protected virtual void OnWaitingStateEntered()
    {
    }

    protected virtual void OnWaitingStateExited()
    {
    }

    protected virtual void OnIntroStateEntered()
    {
    }

    protected virtual void OnIntroStateExited()
    {
    }

    protected virtual void OnCountdownStateEntered()
    {
    }

    protected virtual void OnCountdownStateExited()
    {
    }

    protected virtual void OnPlayingStateEntered()
    {
    }

    protected virtual void OnPlayingStateExited()
    {
    }

    protected virtual void OnOutroStateEntered()
    {
    }

    protected virtual void OnOutroStateExited()
    {
    }

    private static void Tell(SceneEvent? wired, Action own)
    {
        wired?.Invoke();
        own();
    }

    private void Enter(GamemodeState state)
    {
        switch (state)
        {
            case GamemodeState.Waiting:
                Tell(WaitingStateEntered, OnWaitingStateEntered);
                break;
            case GamemodeState.Intro:
                Tell(IntroStateEntered, OnIntroStateEntered);
                break;
            case GamemodeState.Countdown:
                Tell(CountdownStateEntered, OnCountdownStateEntered);
                break;
            case GamemodeState.Playing:
                Tell(PlayingStateEntered, OnPlayingStateEntered);
                break;
            case GamemodeState.Outro:
                Tell(OutroStateEntered, OnOutroStateEntered);
                break;
        }
    }

    private void Exit(GamemodeState state)
    {
        switch (state)
        {
            case GamemodeState.Waiting:
                Tell(WaitingStateExited, OnWaitingStateExited);
                break;
            case GamemodeState.Intro:
                Tell(IntroStateExited, OnIntroStateExited);
                break;
            case GamemodeState.Countdown:
                Tell(CountdownStateExited, OnCountdownStateExited);
                break;
            case GamemodeState.Playing:
                Tell(PlayingStateExited, OnPlayingStateExited);
                break;
            case GamemodeState.Outro:
                Tell(OutroStateExited, OnOutroStateExited);
                break;
        }
    }
}
