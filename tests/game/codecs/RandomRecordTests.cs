using System.Runtime.InteropServices;
using Zell.Clankers.Codecs;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Tests.Codecs;

public sealed class RandomRecordTests
{
    private const uint Tick = 100;

    private readonly Random random = new(1);

    /// <summary>What is foretold only makes records short; what they say arrives however wrong it was.</summary>
    [Fact]
    public void WhateverHappensArrives()
    {
        for (var round = 0; round < 2000; round++)
        {
            Check<VehicleSnapshotData>();
            Check<ProjectileSnapshotData>();
        }
    }

    private static Span<int> NumbersOf<T>(ref T record) where T : unmanaged => MemoryMarshal.Cast<T, int>(new Span<T>(ref record))[1..];

    private void Check<T>() where T : unmanaged, IHcNetEntitySnapshotData
    {
        var history = new HcNetEntitySnapshotCollection<T>(capacity: 1).GetOrAddSnapshotBuffer(1, out _);
        var (record, baselines) = (default(T), default(HcNetBaselines));
        for (record.Tick = Tick - 9; record.Tick < Tick; record.Tick++)
        {
            Change(ref record);
            history.AddSnapshotData(record);
        }

        for (var (count, distance) = (random.Next(4), 0); count > 0; count--)
        {
            baselines.Add(distance += random.Next(1, 4));
        }

        Assert.True(baselines.TryGetBasis(history, Tick, out var basis));
        Change(ref record);
        foreach (var unsent in HcNetRecordLayout<T>.Unsent)
        {
            NumbersOf(ref record)[unsent] = NumbersOf(ref basis.Newest)[unsent];
        }

        var writer = new AdaptiveWriter(new byte[1000]);
        HcNetSnapshotCodec.Serialize(record, basis, ref writer);
        var reader = new AdaptiveReader(writer.Finish());
        Assert.Equal(record, HcNetSnapshotCodec.Deserialize(Tick, basis, ref reader));
    }

    /// <summary>Every other time a few numbers become anything, the others stay.</summary>
    private void Change<T>(ref T record) where T : unmanaged
    {
        var share = random.Next(2) * random.NextSingle();
        foreach (ref var number in NumbersOf(ref record))
        {
            number = random.NextSingle() >= share ? number : random.Next(4) switch
            {
                0 => int.MinValue,
                1 => int.MaxValue,
                2 => random.Next(-9000, 9000),
                _ => 0,
            };
        }
    }
}
