/*
 * Empties each connection's queue of transport events once a frame and sorts the messages by their
 * first byte. Remote calls and player inputs gather in buffers on the connection's entity, of
 * snapshots only the newest stays, and the times that come with all but remote calls go into its
 * HcNetSnapshotAckComponent. A lost connection becomes a request to disconnect, recorded in
 * HcNetReceiveEcbs, which is why this system must run before that one.
 */
using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Takes what has arrived on every connection and lays it where those look for it whom it concerns.</summary>
[UpdateIn<HcNetPreSimGroup>, UpdateAfter<HcNetDriverSystem>, UpdateBefore<HcNetReceiveEcbs>, UpdateAlways]
public sealed class HcNetReceiveSystem(World world) : EntitySystem(world)
{
    // An honest client sends some dozens of bytes a step. Even after a second without one this is enough.
    private const int MaxInputBytesPerStep = 4096;

    private readonly Query connections = world
        .Query<HcNetConnectionComponent, HcNetSnapshotAckComponent>()
        .With<Buffer<HcNetInRpcBufferElement>, Buffer<HcNetInSnapshotBufferElement>, Buffer<HcNetInPlayerInputBufferElement>>()
        .Without<HcNetDisconnectedComponent>();

    /// <summary>The size in bytes of the latest snapshot, for developers.</summary>
    public int LastSnapshotSize { get; private set; }

    private bool IsServer => World.Find<HcNetServerSystem>() is not null;

    protected override void OnUpdate()
    {
        if (World.Find<HcNetDriverSystem>()?.Driver is not { } driver)
        {
            return;
        }

        var localTime = HcNetUtility.GetTimestampMs();
        var commands = World.System<HcNetReceiveEcbs>().Commands;
        foreach (var row in connections)
        {
            var connection = row.Read<HcNetConnectionComponent>().connection;
            TransportEvent next;
            ReadOnlySpan<byte> message;
            // Only Data and Connect keep the loop going, so it ends when there is nothing more to
            // read or when the connection is lost. Messages that came before the loss are still
            // dispatched.
            while ((next = driver.Pop(connection, out message)) is TransportEvent.Data or TransportEvent.Connect)
            {
                if (next == TransportEvent.Data)
                {
                    Dispatch(row, message, localTime);
                }
            }

            if (next == TransportEvent.Disconnect)
            {
                // With a loss, the first byte of the message is the cause and not a protocol.
                // HcNetServerSystem runs after HcNetReceiveEcbs and acts on the request.
                commands.Add(row.Entity, new HcNetRequestDisconnectComponent { reason = ReasonOf((Loss)message[0]) });
            }
        }
    }

    private static HcNetDisconnectReason ReasonOf(Loss loss) => loss switch
    {
        Loss.Silence => HcNetDisconnectReason.LostConnection,
        Loss.Full => HcNetDisconnectReason.AuthFailed,
        Loss.OtherVersion => HcNetDisconnectReason.OtherVersion,
        Loss.NotInvited => HcNetDisconnectReason.NotInvited,
        _ => HcNetDisconnectReason.Requested,
    };

    private void Dispatch(Row connection, ReadOnlySpan<byte> message, uint localTime)
    {
        var reader = new BitReader(message);
        var protocol = (HcNetProtocol)reader.ReadByte();
        ref var ack = ref connection.Write<HcNetSnapshotAckComponent>();
        // A message that fails its case's condition, or whose first byte is no known protocol,
        // matches nothing and is dropped without a word.
        switch (protocol)
        {
            case HcNetProtocol.Rpc:
                // Open to clients that are not accepted yet, because the request to be accepted is
                // itself a remote call.
                Append(connection.Buffer<HcNetInRpcBufferElement>(), reader.ReadRest());
                break;

            // A client that may not play yet has nothing to say on a match.
            case HcNetProtocol.PlayerInput
                when IsServer && message.Length > HcNetInputMessage.HeaderSize && connection.Has<HcNetAcceptedClientComponent>():
                var inputs = connection.Buffer<HcNetInPlayerInputBufferElement>();

                // The client takes a message whose time was read for one whose commands have arrived.
                if (inputs.Count >= MaxInputBytesPerStep || !HcNetMessageHeader.ReadTimes(ref reader, ref ack, localTime))
                {
                    break;
                }

                // Read only once the times have shown that the message was not overtaken, so an
                // older one can't set the acknowledged tick back.
                ack.ClientLastReceivedSnapshotTick = reader.ReadUInt();
                ack.ClientSnapshotAckMask.Deserialize(ref reader);
                // The limit was tested before this piece is added: with 4,095 bytes waiting, one
                // more message still goes in whole.
                HcNetPieces.Add(inputs, reader.ReadRest());
                break;

            case HcNetProtocol.Snapshot
                when !IsServer && message.Length is > 1 + HcNetMessageHeader.TimesSize and <= NetDriver.MaxUnreliableSize:
                if (!HcNetMessageHeader.ReadTimes(ref reader, ref ack, localTime))
                {
                    break;
                }

                var snapshot = connection.Buffer<HcNetInSnapshotBufferElement>();
                // Two snapshots in one frame leave only the later one, as each replaces what has
                // not been read yet.
                snapshot.Clear();
                Append(snapshot, reader.ReadRest());
                LastSnapshotSize = snapshot.Count;
                break;

            // More than 8 bytes means at least 9, the protocol and both times. Nothing follows
            // them, so it doesn't matter here whether the message was overtaken.
            case HcNetProtocol.Heartbeat when message.Length > HcNetMessageHeader.TimesSize:
                HcNetMessageHeader.ReadTimes(ref reader, ref ack, localTime);
                break;
        }
    }

    private static void Append<T>(Buffer<T> buffer, ReadOnlySpan<byte> bytes) where T : struct =>
        bytes.CopyTo(MemoryMarshal.AsBytes(buffer.Append(bytes.Length)));
}
