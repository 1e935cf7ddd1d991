using Zell.Engine.Transport;

namespace Zell.Clankers.Input;

public partial struct PlayerInput
{
    /// <summary>The steps that an axis has on the wire from 0 to 1.</summary>
    public const float AxisQuantization = 1000;

    public const float InvAxisQuantization = 0.001f;

    private const int IsReadyFlag = 1;
    private const int BrakeFlag = 2;
    private const int GadgetFlag = 4;

    public readonly PackedInput BuildPackedInput() => new(
        (int)(Steering * AxisQuantization),
        (int)(Throttle * AxisQuantization),
        (IsReady ? IsReadyFlag : 0) | (Brake ? BrakeFlag : 0) | (Gadget ? GadgetFlag : 0),
        (int)Actions,
        (uint)Command.Id,
        Command.Arg0);

    public void BuildFromPackedInput(in PackedInput packedInput) => this = new PlayerInput
    {
        tick = tick,
        Steering = packedInput.Steering * InvAxisQuantization,
        Throttle = packedInput.Throttle * InvAxisQuantization,
        IsReady = (packedInput.Flags & IsReadyFlag) != 0,
        Brake = (packedInput.Flags & BrakeFlag) != 0,
        Gadget = (packedInput.Flags & GadgetFlag) != 0,
        Actions = (PlayerInputActions)packedInput.Actions,
        Command = new PlayerCommand((PlayerCommandId)packedInput.CommandId, packedInput.CommandArg0),
    };

    public readonly void Serialize(ref BitWriter writer)
    {
        var packed = BuildPackedInput();
        writer.WritePackedInt(packed.Steering);
        writer.WritePackedInt(packed.Throttle);
        writer.WritePackedInt(packed.Flags);
        writer.WritePackedInt(packed.Actions);
        writer.WritePackedUInt(packed.CommandId);
        writer.WritePackedInt(packed.CommandArg0);
    }

    public void Deserialize(ref BitReader reader) => BuildFromPackedInput(new PackedInput(
        reader.ReadPackedInt(),
        reader.ReadPackedInt(),
        reader.ReadPackedInt(),
        reader.ReadPackedInt(),
        reader.ReadPackedUInt(),
        reader.ReadPackedInt()));

    public readonly void SerializeDelta(ref BitWriter writer, in PlayerInput baseline)
    {
        var packed = BuildPackedInput();
        var from = baseline.BuildPackedInput();
        writer.WritePackedIntDelta(packed.Steering, from.Steering);
        writer.WritePackedIntDelta(packed.Throttle, from.Throttle);
        writer.WritePackedIntDelta(packed.Flags, from.Flags);
        writer.WritePackedIntDelta(packed.Actions, from.Actions);
        writer.WritePackedUIntDelta(packed.CommandId, from.CommandId);
        writer.WritePackedIntDelta(packed.CommandArg0, from.CommandArg0);
    }

    public void DeserializeDelta(ref BitReader reader, in PlayerInput baseline)
    {
        var from = baseline.BuildPackedInput();
        BuildFromPackedInput(new PackedInput(
            reader.ReadPackedIntDelta(from.Steering),
            reader.ReadPackedIntDelta(from.Throttle),
            reader.ReadPackedIntDelta(from.Flags),
            reader.ReadPackedIntDelta(from.Actions),
            reader.ReadPackedUIntDelta(from.CommandId),
            reader.ReadPackedIntDelta(from.CommandArg0)));
    }

    /// <summary>An input as whole numbers, which is how it travels.</summary>
    public readonly record struct PackedInput(int Steering, int Throttle, int Flags, int Actions, uint CommandId, int CommandArg0);
}
