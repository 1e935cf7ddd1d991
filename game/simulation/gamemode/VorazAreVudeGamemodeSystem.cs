/*
 * Decides a two-team match by comparing the coin counts of two drop zones. OnStartRunning looks
 * the zones up and keeps their entities, and GetGamemodeResult reads their scores only when asked,
 * so it sees the counts of that moment. The counts themselves are raised by
 * CoinDropZoneScoreSystem while the match is in the Playing state.
 */
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>The team whose drop zone has received more coins wins.</summary>
public sealed class VorazAreVudeGamemodeSystem(World world) : BaseGamemodeSystem(world)
{
    private readonly Query dropZoneEntityQuery = world.Query<CoinDropZoneEntity, TeamComponent, ScoreComponent>();
    private Entity teamADropZoneEntity;
    private Entity teamBDropZoneEntity;

    protected override void OnStartRunning()
    {
        base.OnStartRunning();
        teamADropZoneEntity = FindDropZone(TeamComponent.Team.TeamA);
        teamBDropZoneEntity = FindDropZone(TeamComponent.Team.TeamB);
    }

    /// <summary>
    /// With 5 coins against 3 the comparison is positive and team A wins; equal counts, 0 to 0
    /// included, are a draw.
    /// </summary>
    protected override GamemodeResult GetGamemodeResult() => ScoreOf(teamADropZoneEntity).CompareTo(ScoreOf(teamBDropZoneEntity)) switch
    {
        > 0 => GamemodeResult.TeamAWin,
        < 0 => GamemodeResult.TeamBWin,
        _ => GamemodeResult.Draw,
    };

    /// <summary>The team's zone, which is its last one where it has several.</summary>
    private Entity FindDropZone(TeamComponent.Team team)
    {
        var found = Entity.Null;
        foreach (var zone in dropZoneEntityQuery)
        {
            if (zone.Read<TeamComponent>().Value == team)
            {
                found = zone.Entity;
            }
        }

        if (found.IsNull)
        {
            EngineLog.Error($"The level has no drop zone for {team}, which can't score.");
        }

        return found;
    }

    private int ScoreOf(Entity dropZone) => Entities.TryRead<ScoreComponent>(dropZone, out var score) ? score.Value : 0;
}
