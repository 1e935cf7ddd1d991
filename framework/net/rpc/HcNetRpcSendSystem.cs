using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Sends the calls that wait, once a step. Those for a connection that does not stand yet go on waiting.</summary>
[UpdateIn<HcNetPostSimGroup>]
public sealed class HcNetRpcSendSystem(World world) : EntitySystem(world)
{
    private readonly Query connections = world
        .Query<Buffer<HcNetOutRpcBufferElement>, HcNetConnectionComponent>().Without<HcNetDisconnectedComponent>();

    private readonly byte[] message = new byte[NetDriver.MaxReliableSize];

    protected override void OnUpdate()
    {
        if (World.Find<HcNetDriverSystem>()?.Driver is not { } driver)
        {
            return;
        }

        foreach (var row in connections)
        {
            var calls = row.Buffer<HcNetOutRpcBufferElement>();
            var connection = row.Read<HcNetConnectionComponent>().connection;
            if (calls.Count > 0 && driver.StateOf(connection) == ConnectionState.Connected)
            {
                Send(driver, connection, calls.Bytes);
                calls.Clear();
            }
        }

        driver.Flush();
    }

    /// <summary>Puts as many calls into a message as fit. A call is never split, for nobody could read half of it.</summary>
    private void Send(NetDriver driver, Connection connection, ReadOnlySpan<byte> calls)
    {
        var writer = Begin();
        for (var pieces = new BitReader(calls); HcNetPieces.TryRead(ref pieces, out var call);)
        {
            if (!writer.WriteBytes(call))
            {
                driver.Send(connection, Pipeline.Reliable, writer.Finish());
                writer = Begin();
                writer.WriteBytes(call);
            }
        }

        driver.Send(connection, Pipeline.Reliable, writer.Finish());
    }

    private BitWriter Begin()
    {
        var writer = new BitWriter(message);
        writer.WriteByte((byte)HcNetProtocol.Rpc);
        return writer;
    }
}
