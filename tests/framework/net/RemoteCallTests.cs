/*
 * Checks that data too large for a remote call is refused without leaving anything in the
 * connection's outgoing buffer, and that a 128-bit hash survives being written and read.
 */
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Net;

public sealed class RemoteCallTests
{
    private readonly World world = new("Server");

    [Fact]
    public void DataThatFindsNoRoomIsRefusedBeforeAnythingIsQueued()
    {
        var rpcs = world.GetOrCreate<HcNetRpcSystem>();
        rpcs.RegisterRpc<HcRpcClientConnected>();
        var connection = HcNetConnectionComponent.CreateEntity(world.Entities, default);
        // One byte more than the writer in Send has room for. The buffer is looked at before the
        // call that fits, or that call would hide a leftover.
        Assert.Throws<InvalidOperationException>(() => Send(HcNetRpcSystem.MaxDataSize + 1));
        Assert.Equal(0, world.Entities.Buffer<HcNetOutRpcBufferElement>(connection).Count);
        Send(HcNetRpcSystem.MaxDataSize);
        // The buffer holds the data and what the call adds to it, hence a range and not an exact
        // count.
        Assert.InRange(world.Entities.Buffer<HcNetOutRpcBufferElement>(connection).Count, HcNetRpcSystem.MaxDataSize, 300);

        void Send(int size)
        {
            var data = new BitWriter(stackalloc byte[HcNetRpcSystem.MaxDataSize]);
            data.WriteBytes(new byte[size]);
            rpcs.SendRpc(connection, default(HcRpcClientConnected), ref data);
        }
    }

    [Fact]
    public void AnIdentityTravelsWordByWord()
    {
        var hash = new Hash128(0x04030201, 2, 3, 0xFFFFFFFE);
        var writer = new BitWriter(stackalloc byte[16]);
        HcNetUtility.WriteHash128(ref writer, hash);
        var bytes = writer.Finish();
        var reader = new BitReader(bytes);

        // Each word goes out with its lowest byte first: 0x04030201 gives 1, 2, 3, 4, and the
        // fifth byte is the lowest of the second word.
        Assert.Equal([1, 2, 3, 4, 2], bytes[..5].ToArray());
        Assert.Equal(hash, HcNetUtility.ReadHash128(ref reader));
    }
}
