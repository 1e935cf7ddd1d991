using System.Runtime.InteropServices;
using Zell.Clankers.Codecs;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Codecs;

/// <summary>The kinds of a match, with the templates that it is played with.</summary>
public sealed class ReplicatedKindTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly HcSession session = new();

    public ReplicatedKindTests() => session.Initialise("Kinds");

    private EntityManager Entities => session.EntityManager;

    public void Dispose()
    {
        session.Dispose();
        runtime.Dispose();
    }

    [Fact]
    public void EveryKindGoesIntoARecordAndBack()
    {
        foreach (var vehicle in new[] { "buggy", "scout", "racer", "hauler", "dozer" })
        {
            Check(new VehicleKind(), Create($"templates/vehicles/{vehicle}"), unsent: 3);
        }

        foreach (var projectile in new[] { "pellet", "rocket", "burst" })
        {
            Check(new ProjectileKind(), Create($"templates/projectiles/{projectile}"), unsent: 4);
        }

        Check(new PhysicsPropKind(), Create("templates/props/crate"));
        Check(new CoinKind(), Create("templates/coins/coin"), unsent: 2);
        Check(new CoinDropZoneKind(), Create<CoinDropZoneEntity, ScoreComponent>());
        Check(new GamemodeKind(), Create<GamemodeEntity, GamemodeComponent>());
        var player = Create<ClankersPlayerEntity, ClankersPlayerComponent>();
        Entities.Add<HcOwnedByPlayer>(player);
        Entities.Add<TeamComponent>(player);
        Check(new ClankersPlayerKind(), player);
    }

    private Entity Create(string template) => Entities.Instantiate(
        runtime.Content.Load<HcSerializedPrefab>(template).Now().LoadIntoWorld(session.SimulationWorld)[0]);

    private Entity Create<T1, T2>() where T1 : struct, IComponent where T2 : struct, IComponent
    {
        var entity = Entities.Create();
        Entities.Add<T1>(entity);
        Entities.Add<T2>(entity);
        return entity;
    }

    /// <summary>Gives an entity a state in which no number is 0, takes that down again, and sends it.</summary>
    /// <param name="kind">How it travels.</param>
    /// <param name="replicated">The entity.</param>
    /// <param name="unsent">So many numbers stay at home, as no other machine ever needs them. All others must arrive.</param>
    private void Check<TEntity, TSnapshot, TSpawnRequest>(
        HcNetEntityKind<TEntity, TSnapshot, TSpawnRequest> kind, Entity replicated, int unsent = 0)
        where TEntity : struct, IComponent
        where TSnapshot : unmanaged, IHcNetEntitySnapshotData
        where TSpawnRequest : struct, IHcNetEntitySpawnRequest<TSnapshot>
    {
        var (state, record) = (default(TSnapshot), default(TSnapshot));
        NumbersOf(ref state).Fill(500);
        var found = 0;
        foreach (var row in kind.WithReplicated(Entities.Query<TEntity>()))
        {
            found += row.Entity == replicated ? 1 : 0;
            kind.Apply(row, state, default);
            kind.Save(row, ref record, default);
        }

        Assert.True(found == 1, $"A {typeof(TEntity).Name} lacks something that travels.");
        Assert.Equal(unsent, HcNetRecordLayout<TSnapshot>.Unsent.Length);
        foreach (var number in NumbersOf(ref record))
        {
            // Flags are 1, numbers lose a step at most, a byte its higher bits, and rotations get their full length.
            Assert.True(number is 1 or 499 or 500 or (500 & 0xFF) or 5000, $"{typeof(TSnapshot).Name}: {number}");
        }

        var writer = new AdaptiveWriter(new byte[1000]);
        HcNetSnapshotCodec.Serialize(record, default, ref writer);
        var reader = new AdaptiveReader(writer.Finish());
        var received = HcNetSnapshotCodec.Deserialize<TSnapshot>(7, default, ref reader);
        Assert.Equal(7u, received.Tick);
        for (var index = 0; index < NumbersOf(ref record).Length; index++)
        {
            Assert.Equal(HcNetRecordLayout<TSnapshot>.Unsent.Contains(index) ? 0 : NumbersOf(ref record)[index], NumbersOf(ref received)[index]);
        }
    }

    private static Span<int> NumbersOf<T>(ref T record) where T : unmanaged => MemoryMarshal.Cast<T, int>(new Span<T>(ref record))[1..];
}
