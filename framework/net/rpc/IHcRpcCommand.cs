using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Something that can be written into a message and read back.</summary>
public interface IHcNetSerializableData
{
    void Serialize(ref BitWriter writer);

    void Deserialize(ref BitReader reader);
}

/// <summary>
/// A call to the other end of a connection: a small value that arrives once and in order, as a component of an entity that
/// lives for one frame. Both ends must register the same calls.
/// </summary>
public interface IHcRpcCommand : IComponent, IHcNetSerializableData
{
    /// <summary>Whether up to 255 bytes that only the game understands follow the value.</summary>
    static virtual bool HasData => false;
}

/// <summary>On the entity of a call that has arrived: where it comes from.</summary>
public struct HcNetRpcRecvRequestComponent : IComponent
{
    public Entity sourceConnectionEntity;
}

/// <summary>On the entity of a call that has arrived: the game's own bytes.</summary>
public struct HcNetRpcByteData : IBufferElement
{
    public byte data;
}
