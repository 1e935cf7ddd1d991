/*
 * Derives event counts and a hash from a world that its owner steps. Watch compares the timers of
 * each vehicle with those kept from the previous call, so it belongs after every step; a skipped
 * step can hide an event and alters the hash. ScoreOf reads the drop zones directly and works
 * without Watch.
 */
using System.Runtime.InteropServices;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Bench.Matches;

/// <summary>Watches a match from tick to tick.</summary>
internal sealed class MatchReport(MatchWorld world)
{
    private const ulong FnvStart = 14695981039346656037;
    private const ulong FnvPrime = 1099511628211;

    private readonly Query vehicles = world.Entities
        .Query<VehicleEntity, StunnableComponent, RespawnTimerComponent, VehicleCollisionStatus>();

    private readonly Query bodies = world.Entities.Query<Translation, Rotation, PhysicsVelocity>();
    private readonly Query zones = world.Entities.Query<CoinDropZoneEntity, TeamComponent, ScoreComponent>();
    private readonly Dictionary<Entity, (float Stun, float Respawn, float Collision)> before = [];

    public int Deaths { get; private set; }

    public int Stuns { get; private set; }

    public int Knocks { get; private set; }

    /// <summary>Of everything that moved in any tick. Equal matches have equal hashes.</summary>
    public ulong Hash { get; private set; } = FnvStart;

    public int ScoreOf(TeamComponent.Team team)
    {
        var score = 0;
        foreach (var zone in zones)
        {
            score += zone.Read<TeamComponent>().Value == team ? zone.Read<ScoreComponent>().Value : 0;
        }

        return score;
    }

    public void Watch()
    {
        foreach (var row in vehicles)
        {
            var now = (
                Stun: row.Read<StunnableComponent>().StunnedTimer,
                Respawn: row.Read<RespawnTimerComponent>().RespawnTimer,
                Collision: row.Read<VehicleCollisionStatus>().StunTimer);
            var last = before.GetValueOrDefault(row.Entity);
            // A timer that rises means a new event: 0 to 1.5 counts, the countdown after it
            // doesn't, and a rise from 0.4 back to 1.5 counts again. A vehicle without an entry
            // starts from zeros.
            Stuns += now.Stun > last.Stun && now.Stun > 0 ? 1 : 0;
            Deaths += now.Respawn > last.Respawn && now.Respawn > 0 ? 1 : 0;
            Knocks += now.Collision > last.Collision && now.Collision > 0.05f ? 1 : 0;
            before[row.Entity] = now;
        }

        foreach (var row in bodies)
        {
            Add(row.Read<Translation>());
            Add(row.Read<Rotation>());
            Add(row.Read<PhysicsVelocity>());
        }
    }

    private void Add<T>(in T value) where T : unmanaged
    {
        foreach (var part in MemoryMarshal.Cast<T, uint>(MemoryMarshal.CreateReadOnlySpan(in value, 1)))
        {
            // The FNV-1a step, but over 32-bit words in place of bytes. Each result goes into the
            // next, so the order of the rows matters as well as their values.
            Hash = (Hash ^ part) * FnvPrime;
        }
    }
}
