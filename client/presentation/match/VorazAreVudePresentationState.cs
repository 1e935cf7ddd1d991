/*
 * Copies the scores of the teams' drop zones out of the simulation, so that other code can read
 * them as plain properties. InitState builds the query and hooks UpdateScores to the session,
 * DestroyState unhooks it. Between two callbacks the properties keep what was last read.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>What is seen of two teams that carry coins, with their scores.</summary>
public sealed class VorazAreVudePresentationState(
    string gamemodeTitleKey,
    HcAddressableReference<SceneObject> gamemodeHudPrefabReference,
    params IHcSessionState[] childStates) : GamemodePresentationState(gamemodeTitleKey, gamemodeHudPrefabReference, childStates)
{
    private Query dropZonesEntityQuery = null!;

    public int TeamAScore { get; private set; }

    public int TeamBScore { get; private set; }

    public override void InitState(IHcSession session)
    {
        base.InitState(session);
        dropZonesEntityQuery = session.EntityManager.Query<CoinDropZoneEntity, TeamComponent, ScoreComponent>();
        // Comes after the query is built, since UpdateScores walks it without a null check.
        session.AddPostFinalFixedStepCallback(UpdateScores);
    }

    public override void DestroyState(IHcSession session)
    {
        base.DestroyState(session);
        session.RemovePostFinalFixedStepCallback(UpdateScores);
    }

    private void UpdateScores(float fixedDeltaTime, uint simulationTick)
    {
        foreach (var zone in dropZonesEntityQuery)
        {
            var score = zone.Read<ScoreComponent>().Value;
            // A zone of neither team changes nothing. Scores are set and not summed, so of several
            // zones of one team the last one visited counts.
            switch (zone.Read<TeamComponent>().Value)
            {
                case TeamComponent.Team.TeamA:
                    TeamAScore = score;
                    break;
                case TeamComponent.Team.TeamB:
                    TeamBScore = score;
                    break;
            }
        }
    }
}
