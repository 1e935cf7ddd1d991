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
        byte[] message = [1, 2, 3, 4, 5, 6, 7, 8, 9];
        var packet = new byte[message.Length + Seal.Size];
        Seal.Put(Key, message, packet);
        Assert.True(Seal.TryOpen(Key, packet, out var opened));
        Assert.Equal(message, opened);

        for (var index = 0; index < packet.Length; index++)
        {
            packet[index] ^= 16;
            Assert.False(Seal.TryOpen(Key, packet, out _));
            packet[index] ^= 16;
        }

        Assert.False(Seal.TryOpen(new byte[Seal.KeySize], packet, out _));
        Assert.False(Seal.TryOpen(Key, packet[..3], out _));
    }
}
