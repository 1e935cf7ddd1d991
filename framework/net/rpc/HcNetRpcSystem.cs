using System.Runtime.InteropServices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>
/// Remote calls: queues those to be sent and turns those that have arrived into entities. On the wire a call begins with its
/// type's place among all registered types, in the order of their hashes, so that peers agree whatever order they register in.
/// </summary>
[UpdateIn<HcNetPreSimGroup>, UpdateAfter<HcNetReceiveSystem>, UpdateBefore<HcNetReceiveEcbs>]
public sealed class HcNetRpcSystem(World world) : EntitySystem(world)
{
    /// <summary>The most bytes of its own that the game can send along with a call.</summary>
    public const int MaxDataSize = byte.MaxValue;

    // More calls in one frame than any game makes: somebody wants to keep us busy.
    private const int MaxCallsPerFrame = 256;

    private const int MaxCallSize = 512;

    private readonly Query connections = world
        .Query<Buffer<HcNetInRpcBufferElement>, HcNetConnectionComponent>().Without<HcNetDisconnectedComponent>();

    private readonly List<HcNetRpcType> types = [];
    private readonly List<Entity> received = [];
    private bool allowedToRegisterRpcs = true;

    /// <summary>The entities of the calls that have arrived in this frame, in the order in which they were sent.</summary>
    public ReadOnlySpan<Entity> Received => CollectionsMarshal.AsSpan(received);

    protected override bool ShouldRun => received.Count > 0 || base.ShouldRun;

    /// <summary>Makes a type of call known. Possible until the first call is sent or received.</summary>
    public void RegisterRpc<T>() where T : struct, IHcRpcCommand
    {
        if (!allowedToRegisterRpcs)
        {
            throw new InvalidOperationException("Not allowed to register RPCs once HcRpcSystem has started running.");
        }

        var type = new HcNetRpcType<T>();
        if (types.Exists(other => other.TypeHash == type.TypeHash))
        {
            throw new InvalidOperationException($"Hash collision or multiple RPC registrations for {typeof(T)}");
        }

        types.Add(type);
    }

    /// <summary>Makes known the calls by which clients and servers meet.</summary>
    internal void RegisterHandshake()
    {
        RegisterRpc<HcRpcAuthRequest>();
        RegisterRpc<HcRpcAuthResponse>();
        RegisterRpc<HcRpcClientConnected>();
        RegisterRpc<HcRpcClientDisconnected>();
    }

    /// <summary>Queues a call for one connection. It leaves with the end of the step in which the connection stands.</summary>
    /// <param name="target">The entity of the connection. Without one the call is dropped.</param>
    /// <param name="data">What the game wants to say along with it.</param>
    public void SendRpc<T>(Entity target, in T rpc, ReadOnlySpan<byte> data = default) where T : struct, IHcRpcCommand
    {
        Span<byte> memory = stackalloc byte[MaxCallSize];
        var call = Write(rpc, data, memory);
        if (Entities.Has<Buffer<HcNetOutRpcBufferElement>>(target))
        {
            HcNetPieces.Add(Entities.Buffer<HcNetOutRpcBufferElement>(target), call);
        }
    }

    /// <summary>As above, with data that the game has just written. Nothing is queued when it did not find room.</summary>
    public void SendRpc<T>(Entity target, in T rpc, ref BitWriter data) where T : struct, IHcRpcCommand
    {
        if (data.FailedWrites > 0)
        {
            throw new InvalidOperationException($"What goes along with {typeof(T)} does not fit.");
        }

        SendRpc(target, rpc, data.Finish());
    }

    /// <summary>Queues a call for every connection.</summary>
    public void BroadcastRpc<T>(in T rpc, ReadOnlySpan<byte> data = default) where T : struct, IHcRpcCommand
    {
        Span<byte> memory = stackalloc byte[MaxCallSize];
        var call = Write(rpc, data, memory);
        foreach (var connection in connections)
        {
            HcNetPieces.Add(connection.Buffer<HcNetOutRpcBufferElement>(), call);
        }
    }

    protected override void OnStartRunning() => FinalizeRpcs();

    protected override void OnUpdate()
    {
        var commands = World.System<HcNetReceiveEcbs>().Commands;
        foreach (var entity in received)
        {
            commands.Destroy(entity);
        }

        received.Clear();
        foreach (var connection in connections)
        {
            var calls = connection.Buffer<HcNetInRpcBufferElement>();
            if (!TryReceive(calls.Bytes, connection.Entity, commands) && !connection.Has<HcNetRequestDisconnectComponent>())
            {
                if (World.Find<HcNetServerSystem>() is null)
                {
                    EngineLog.Error("CLIENT: The server calls for something that can't be read. The connection ends.");
                }

                commands.Add(connection.Entity, new HcNetRequestDisconnectComponent { reason = HcNetDisconnectReason.Unknown });
            }

            calls.Clear();
        }
    }

    protected override void OnDestroy() => Entities.Destroy(Received);

    /// <summary>
    /// Records the entities of all calls in a message. False when it holds anything but calls: since a call does not tell its
    /// length, nothing behind that can be understood.
    /// </summary>
    private bool TryReceive(ReadOnlySpan<byte> message, Entity connection, Commands commands)
    {
        var reader = new BitReader(message);
        for (var count = 0; !reader.IsAtEnd; count++)
        {
            var index = reader.ReadUShort();
            if (count == MaxCallsPerFrame || reader.FailedReads > 0 || index >= types.Count
                || !types[index].TryReceive(ref reader, connection, commands, out var entity))
            {
                return false;
            }

            received.Add(entity);
        }

        return true;
    }

    private ReadOnlySpan<byte> Write<T>(in T rpc, ReadOnlySpan<byte> data, Span<byte> memory) where T : struct, IHcRpcCommand
    {
        FinalizeRpcs();
        var index = types.FindIndex(type => type is HcNetRpcType<T>);
        if (index < 0)
        {
            throw new InvalidOperationException("Could not find RPC index");
        }

        ArgumentOutOfRangeException.ThrowIfGreaterThan(data.Length, T.HasData ? MaxDataSize : 0, nameof(data));
        var writer = new BitWriter(memory);
        writer.WriteUShort((ushort)index);
        rpc.Serialize(ref writer);
        if (T.HasData)
        {
            writer.WriteByte((byte)data.Length);
            writer.WriteBytes(data);
        }

        return writer.FailedWrites == 0
            ? writer.Finish()
            : throw new InvalidOperationException($"{typeof(T)} does not fit into {MaxCallSize} bytes.");
    }

    private void FinalizeRpcs()
    {
        if (allowedToRegisterRpcs)
        {
            types.Sort((left, right) => left.TypeHash.CompareTo(right.TypeHash));
            allowedToRegisterRpcs = false;
        }
    }
}
