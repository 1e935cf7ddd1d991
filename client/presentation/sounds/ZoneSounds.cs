using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Sound;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Lets one hear the own drop zone from afar, that one comes near it with coins, and that the others have brought theirs home.</summary>
internal sealed class ZoneSounds(IHcSession session, GamemodePresentationState gamemode, SoundPlayer sounds)
{
    private const float Near = 15;

    private readonly Query zones = session.EntityManager.Query<CoinDropZoneEntity, TeamComponent, ScoreComponent, Translation>();
    private int hum;

    /// <summary>Nothing until it is known: who joins late was not there when it grew.</summary>
    private int? otherScore;

    private bool isNear;

    public void Update()
    {
        if (sounds.Mixer is not { } mixer)
        {
            return;
        }

        foreach (var zone in zones)
        {
            var (place, score) = (zone.Read<Translation>().Value, zone.Read<ScoreComponent>().Value);
            if (zone.Read<TeamComponent>().Value == gamemode.GlobalObserverTeam)
            {
                hum = mixer.IsAlive(hum) ? hum : sounds.Play("coin.zone", place);
                GreetAt(place);
            }
            else if (gamemode.GlobalObserverTeam != TeamComponent.Team.None)
            {
                if (score > otherScore)
                {
                    sounds.Play("coin.other-delivered");
                }

                otherScore = score;
            }
        }
    }

    public void End() => sounds.Mixer?.Stop(hum);

    private void GreetAt(Vector3 zone)
    {
        var vehicle = gamemode.GlobalObserver?.GetObserverState<GameObserverState>()?.ObserverBehaviourInstance?.TargetEntity.entity ?? Entity.Null;
        var wasNear = isNear;
        isNear = session.EntityManager.TryRead<Translation>(vehicle, out var at) && Vector3.Distance(at.Value, zone) < Near
            && session.EntityManager.TryRead<CollectorComponent>(vehicle, out var collector) && collector.collectablesCount > 0;
        if (isNear && !wasNear)
        {
            sounds.Play("coin.zone-enter");
        }
    }
}
