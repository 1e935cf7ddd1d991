using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>What a player does in one tick, as far as the network must know it.</summary>
public interface IHcNetPlayerInput<T> : IBufferElement where T : struct, IHcNetPlayerInput<T>
{
    /// <summary>The tick that the input is meant for; 0 for none. It is written apart from the rest.</summary>
    uint Tick { get; set; }

    /// <summary>Whether the player asks for something that must not get lost, however late it comes.</summary>
    bool HasCommand { get; }

    /// <summary>Asks for what another input asked for.</summary>
    void TakeCommand(in T other);

    /// <summary>Does as well what was asked for in steps that had no tick of their own.</summary>
    void CatchUp(in T missed);

    /// <summary>Lets go of everything. The tick stays.</summary>
    void SetDefaultValues();

    /// <summary>Becomes what most likely follows an earlier input, for a tick whose own never came.</summary>
    void PredictFromPreviousSnapshot(in T previous);

    /// <summary>Brings values that no honest client sends into their range.</summary>
    void Sanitise();

    void Serialize(ref BitWriter writer);

    void Deserialize(ref BitReader reader);

    /// <summary>Writes only what differs from another input.</summary>
    void SerializeDelta(ref BitWriter writer, in T baseline);

    void DeserializeDelta(ref BitReader reader, in T baseline);
}

/// <summary>On the entity of a player: the input of the tick that is being computed.</summary>
public interface IHcNetPlayerInputComponent<T> : IComponent where T : struct, IHcNetPlayerInput<T>
{
    T Input { get; set; }
}
