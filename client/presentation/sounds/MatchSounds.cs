using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Sound;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>The ear of the player, the music, and what the match itself has to say.</summary>
public sealed class MatchSounds(IHcSession session, GamemodePresentationState gamemode)
{
    private const float SecondsInARow = 2;
    private const float SecondsOfExcitement = 8;
    private const int LastSeconds = 10;

    private readonly SoundPlayer sounds = Runtime.Current.Sounds;
    private ZoneSounds? zones;
    private int roof;
    private GamemodeState state;
    private int second;
    private double excitedUntil;
    private double crashedAt = double.NegativeInfinity;
    private (string Name, int Number, double At) row = ("", 0, 0);

    private static double Now => Runtime.Current.Time.Now;

    /// <summary>Whether a vehicle of that player is the one that is watched.</summary>
    public bool IsOwn(int playerId) =>
        gamemode.GlobalObserver?.GetObserverState<GameObserverState>()?.TargetPlayerId == playerId && playerId != 0;

    /// <summary>Whether that is the number by which everybody knows the watched player.</summary>
    public bool IsOwnNumber(long uniqueId) =>
        uniqueId != 0 && session.GetSessionState<SimulationSessionState>() is { } rules && IsOwn(rules.GetPlayerIdFromUniqueId(uniqueId));

    /// <summary>Something has happened that makes the heart beat faster.</summary>
    public void Excite() => excitedUntil = Now + SecondsOfExcitement;

    /// <summary>Of several sounds in a row each is a note higher.</summary>
    public int NextNote(string name)
    {
        row = (name, row.Name == name && Now - row.At < SecondsInARow ? row.Number + 1 : 0, Now);
        return row.Number;
    }

    /// <summary>In a pile-up one blow says it all.</summary>
    public bool MayCrash()
    {
        var isFirst = Now - crashedAt >= 0.08;
        crashedAt = isFirst ? Now : crashedAt;
        return isFirst;
    }

    internal void Update()
    {
        Listen();
        (zones ??= new ZoneSounds(session, gamemode, sounds)).Update();
        var simulation = session.GetSessionState<GamemodeSimulationState>();
        var current = simulation?.CurrentGamemodeState ?? GamemodeState.None;

        // Who joins late finds a match that has begun, and a clock that runs. Driving about has none, and begins at once.
        var isFirstSight = state == GamemodeState.None && IsTimed;
        if (current != state)
        {
            state = current;
            OnStateChanged(simulation!, isFirstSight);
        }

        if (state is GamemodeState.Waiting or GamemodeState.Intro or GamemodeState.Countdown && sounds.Mixer is { } mixer && !mixer.IsAlive(roof))
        {
            roof = sounds.Play("match.roof");
        }

        // While it is played the clock on the screen rounds: what ticks is its next number.
        var timer = simulation?.CurrentGamemodeTimer ?? 0;
        var left = (int)(state == GamemodeState.Playing ? MathF.Round(timer) : MathF.Ceiling(timer));
        if (left != second)
        {
            second = left;
            if (!isFirstSight)
            {
                OnSecond(left);
            }
        }

        sounds.SetTension(state != GamemodeState.Playing ? 0.1f
            : IsTimed && left <= LastSeconds ? 1 : IsTimed && left <= 3 * LastSeconds ? 0.8f : Now < excitedUntil ? 0.5f : 0.1f);
    }

    internal void End()
    {
        zones?.End();
        sounds.Mixer?.Stop(roof);
        sounds.StopMusic();
    }

    private bool IsTimed => session.GetSessionState<GamemodeSimulationState>() is VorazAreVudeSimulationState;

    private void Listen()
    {
        if (gamemode.GlobalObserver?.GetObserverState<GameObserverState>()?.ObserverBehaviourInstance is { OutputCamera: { } camera } watcher)
        {
            var ear = watcher.TargetEntity.sceneObject?.Transform.Position ?? camera.Transform.Position;
            sounds.Mixer?.Listen(ear, Vector3.Transform(Vector3.UnitX, camera.Transform.Rotation));
        }
    }

    private void OnStateChanged(GamemodeSimulationState simulation, bool isFirstSight)
    {
        switch (state)
        {
            case GamemodeState.Playing:
                sounds.Mixer?.Stop(roof, 1.5f);
                if (!isFirstSight)
                {
                    sounds.Play("match.go");
                }

                sounds.PlayMusic("match");
                break;
            case GamemodeState.Outro:
                sounds.StopMusic();
                sounds.Play(GamemodeComponent.GetLocalResultForPlayerTeam(simulation.CurrentGamemodeResult, gamemode.GlobalObserverTeam) switch
                {
                    GamemodeResult.Win => "match.victory",
                    GamemodeResult.Draw => "match.draw",
                    _ => "match.defeat",
                });
                break;
        }
    }

    private void OnSecond(int left)
    {
        if (state == GamemodeState.Countdown && left is >= 1 and <= 3)
        {
            sounds.Play("match.count", variant: 3 - left);
        }
        else if (state == GamemodeState.Playing && IsTimed && left is >= 1 and <= LastSeconds)
        {
            sounds.Play("match.tick", variant: LastSeconds - left);
        }
    }
}
