using Zell.Engine.Transport;

namespace Zell.Clankers.Tests.Transport;

public sealed class SealTests
{
    private static readonly byte[] Key = [.. Enumerable.Range(0, Seal.KeySize).Select(value => (byte)value)];

    /// <summary>The published value for this key and the message 0, 1, 2 … 14.</summary>
    [Fact]
    public void TheHashIsTheOneThatEverybodyKnows() =>
        Assert.Equal(0xa129ca6149be45e5, Seal.Hash(Key, [.. Enumerable.Range(0, 15).Select(value => (byte)value)]));

    [Fact]
    public void OnlyWhoKnowsTheSecretIsHeard()
    {
        byte[] packet = [1, 2, 3, 4, 5, 6, 7, 8, 9, .. new byte[Seal.Size]];
        Seal.Put(Key, packet);
        Assert.True(Seal.IsGood(Key, packet));

        for (var index = 0; index < packet.Length; index++)
        {
            packet[index] ^= 16;
            Assert.False(Seal.IsGood(Key, packet));
            packet[index] ^= 16;
        }

        Assert.False(Seal.IsGood(new byte[Seal.KeySize], packet));
    }
}
