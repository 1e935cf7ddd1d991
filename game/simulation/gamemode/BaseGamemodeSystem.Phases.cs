using Zell.Engine.Maths;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>What happens when a phase of the match begins, lasts and ends.</summary>
public abstract partial class BaseGamemodeSystem
{
    protected void EnterState(GamemodeState newState)
    {
        var oldState = Gamemode.state;
        Gamemode.state = newState;
        ExitState(oldState);
        EnterNewState(newState);
    }

    protected virtual void OnEnterWaitingState() => Gamemode.timer = WaitingMinimumDurationSecs;

    /// <summary>The time counts only while enough players are ready, and goes on where it was.</summary>
    protected virtual void OnUpdateWaitingState(in HcTime time)
    {
        if (IsAuthoritative && CountReadyPlayers() >= RequiredPlayersToStart)
        {
            CountDown(time);
            LeaveWhenTimeIsUp();
        }
    }

    protected virtual void OnExitWaitingState()
    {
    }

    protected virtual void OnEnterIntroState() => Gamemode.timer = IntroDurationSecs;

    protected virtual void OnUpdateIntroState(in HcTime time)
    {
        CountDown(time);
        LeaveWhenTimeIsUp();
    }

    protected virtual void OnExitIntroState()
    {
    }

    protected virtual void OnEnterCountdownState() => Gamemode.timer = CountdownDurationSecs;

    protected virtual void OnUpdateCountdownState(in HcTime time)
    {
        CountDown(time);
        LeaveWhenTimeIsUp();
    }

    protected virtual void OnExitCountdownState()
    {
    }

    protected virtual void OnEnterPlayingState() => Gamemode.timer = MatchDurationSecs;

    protected virtual void OnUpdatePlayingState(in HcTime time)
    {
        CountDown(time);
        if (IsAuthoritative && ShouldEndMatch(Gamemode))
        {
            Gamemode.result = GetGamemodeResult();
            EnterState(StateAfter(GamemodeState.Playing));
        }
    }

    protected virtual void OnExitPlayingState()
    {
    }

    protected virtual bool ShouldEndMatch(in GamemodeComponent gamemodeComponent) =>
        MatchDurationSecs > 0 && gamemodeComponent.timer <= 0;

    /// <summary>Who has won. It is asked once, when the match ends.</summary>
    protected virtual GamemodeResult GetGamemodeResult() => GamemodeResult.None;

    protected virtual void OnEnterOutroState() => Gamemode.timer = OutroDurationSecs;

    protected virtual void OnUpdateOutroState(in HcTime time)
    {
        CountDown(time);
        LeaveWhenTimeIsUp();
    }

    protected virtual void OnExitOutroState()
    {
    }

    private void EnterNewState(GamemodeState state)
    {
        switch (state)
        {
            case GamemodeState.Waiting:
                OnEnterWaitingState();
                break;
            case GamemodeState.Intro:
                OnEnterIntroState();
                break;
            case GamemodeState.Countdown:
                OnEnterCountdownState();
                break;
            case GamemodeState.Playing:
                OnEnterPlayingState();
                break;
            case GamemodeState.Outro:
                OnEnterOutroState();
                break;
        }
    }

    private void UpdateState(in HcTime time)
    {
        switch (Gamemode.state)
        {
            case GamemodeState.Waiting:
                OnUpdateWaitingState(time);
                break;
            case GamemodeState.Intro:
                OnUpdateIntroState(time);
                break;
            case GamemodeState.Countdown:
                OnUpdateCountdownState(time);
                break;
            case GamemodeState.Playing:
                OnUpdatePlayingState(time);
                break;
            case GamemodeState.Outro:
                OnUpdateOutroState(time);
                break;
        }
    }

    private void ExitState(GamemodeState state)
    {
        switch (state)
        {
            case GamemodeState.Waiting:
                OnExitWaitingState();
                break;
            case GamemodeState.Intro:
                OnExitIntroState();
                break;
            case GamemodeState.Countdown:
                OnExitCountdownState();
                break;
            case GamemodeState.Playing:
                OnExitPlayingState();
                break;
            case GamemodeState.Outro:
                OnExitOutroState();
                break;
        }
    }

    /// <summary>The next phase that this match has.</summary>
    private GamemodeState StateAfter(GamemodeState state) => state switch
    {
        GamemodeState.Waiting when IntroDurationSecs > 0 => GamemodeState.Intro,
        GamemodeState.Waiting or GamemodeState.Intro when CountdownDurationSecs > 0 => GamemodeState.Countdown,
        GamemodeState.Waiting or GamemodeState.Intro or GamemodeState.Countdown => GamemodeState.Playing,
        GamemodeState.Playing when OutroDurationSecs > 0 => GamemodeState.Outro,
        _ => GamemodeState.Exit,
    };

    private void CountDown(in HcTime time) => Gamemode.timer = Scalar.Max(0, Gamemode.timer - time.fixedDeltaTime);

    private void LeaveWhenTimeIsUp()
    {
        if (IsAuthoritative && Gamemode.timer <= 0)
        {
            EnterState(StateAfter(Gamemode.state));
        }
    }

    private int CountReadyPlayers()
    {
        var count = 0;
        foreach (var player in gamemodePlayersQuery)
        {
            count += player.Read<ClankersPlayerComponent>().IsReady ? 1 : 0;
        }

        return count;
    }
}
