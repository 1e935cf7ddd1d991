using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;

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
        Assert.Throws<InvalidOperationException>(() => Send(HcNetRpcSystem.MaxDataSize + 1));
        Assert.Equal(0, world.Entities.Buffer<HcNetOutRpcBufferElement>(connection).Count);
        Send(HcNetRpcSystem.MaxDataSize);
        Assert.InRange(world.Entities.Buffer<HcNetOutRpcBufferElement>(connection).Count, HcNetRpcSystem.MaxDataSize, 300);

        void Send(int size)
        {
            var data = new BitWriter(stackalloc byte[HcNetRpcSystem.MaxDataSize]);
            data.WriteBytes(new byte[size]);
            rpcs.SendRpc(connection, default(HcRpcClientConnected), ref data);
        }
    }
}
