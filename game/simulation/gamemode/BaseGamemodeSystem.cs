using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>
/// Leads a match through its phases. Everybody counts the seconds of a phase, but it ends only where the world decides. There the
/// system also gives players their teams, and vehicles their spawn points.
/// </summary>
[UpdateIn<HcNetEntityPredictionGroup>, UpdateAlways]
public abstract partial class BaseGamemodeSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    /// <summary>Whether players belong to one of two teams.</summary>
    public bool UsesTeams { get; set; }

    /// <summary>How long enough players must have been ready before the match begins.</summary>
    public float WaitingMinimumDurationSecs { get; set; }

    /// <summary>0 for a match without an intro.</summary>
    public float IntroDurationSecs { get; set; }

    /// <summary>0 for a match without a countdown.</summary>
    public float CountdownDurationSecs { get; set; }

    /// <summary>0 for a match that never ends.</summary>
    public float MatchDurationSecs { get; set; }

    /// <summary>0 for a match without an outro.</summary>
    public float OutroDurationSecs { get; set; }

    public int RequiredPlayersToStart { get; set; }

    /// <summary>Carries the <see cref="GamemodeComponent"/>; the null entity before the match exists.</summary>
    public Entity GamemodeSingletonEntity { get; set; }

    protected ref GamemodeComponent Gamemode => ref Entities.Write<GamemodeComponent>(GamemodeSingletonEntity);

    public GamemodeState GetGamemodeState() => GamemodeSingletonEntity.IsNull ? GamemodeState.None : Gamemode.state;

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        if (!hasSpawnPoints)
        {
            CollectSpawnPoints();
        }

        if (!Entities.Exists(GamemodeSingletonEntity))
        {
            if (!Entities.HasSingleton<GamemodeComponent>())
            {
                return;
            }

            GamemodeSingletonEntity = Entities.SingletonEntity<GamemodeComponent>();
        }

        if (IsAuthoritative)
        {
            if (Gamemode.state == GamemodeState.None)
            {
                EnterState(GamemodeState.Waiting);
            }

            HandleNewPlayersAndVehicles();
        }

        var time = Entities.Singleton<HcTime>();
        UpdateState(time);
    }
}
