using System.Runtime.InteropServices;
using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Reads the calls of one type.</summary>
internal abstract class HcNetRpcType(ulong typeHash)
{
    /// <summary>The same number on every peer.</summary>
    internal ulong TypeHash { get; } = typeHash;

    /// <summary>Records the entity of the next call. False when the message ends too early for one.</summary>
    internal abstract bool TryReceive(ref BitReader reader, Entity connection, Commands commands, out Entity received);
}

/// <inheritdoc/>
internal sealed class HcNetRpcType<T>() : HcNetRpcType(Component<T>.Type.StableHash) where T : struct, IHcRpcCommand
{
    internal override bool TryReceive(ref BitReader reader, Entity connection, Commands commands, out Entity received)
    {
        received = default;
        var rpc = default(T);
        rpc.Deserialize(ref reader);
        var data = T.HasData ? reader.ReadBytes(reader.ReadByte()) : default;
        if (reader.FailedReads > 0)
        {
            return false;
        }

        received = commands.Create();
        commands.Add(received, rpc);
        commands.Add(received, new HcNetRpcRecvRequestComponent { sourceConnectionEntity = connection });
        if (T.HasData)
        {
            commands.AddBuffer(received, MemoryMarshal.Cast<byte, HcNetRpcByteData>(data));
        }

        return true;
    }
}
