/*
 * Checks how a PlayerInput is packed, sent, predicted and limited. Axes become whole thousandths,
 * so a round trip through BitWriter and BitReader is compared with a rounded expectation rather
 * than with the input itself. Prediction and sanitising work on the input directly, without
 * packing.
 */
using Zell.Clankers.Input;
using Zell.Engine.Transport;

namespace Zell.Clankers.Tests.Input;

public sealed class PlayerInputTests
{
    /// <summary>
    /// Sets more than one kind of field away from its default, so that a lost one shows. Steering
    /// has a fourth decimal, which packing must cut off.
    /// </summary>
    private static readonly PlayerInput Busy = new()
    {
        tick = 7,
        Steering = 0.5127f,
        Throttle = -1,
        Brake = true,
        Gadget = true,
        IsReady = true,
        Actions = PlayerInputActions.Jump | PlayerInputActions.SpinUp,
        Command = new PlayerCommand(PlayerCommandId.ChangeVehicle, 5),
    };

    private readonly byte[] memory = new byte[64];

    /// <summary>
    /// Packing cuts towards zero instead of rounding: 0.9996 becomes 999 and -0.0009 becomes 0. It
    /// doesn't limit the range either, so 2.5 passes as 2500.
    /// </summary>
    [Theory]
    [InlineData(0.0009f, 0)]
    [InlineData(-0.0009f, 0)]
    [InlineData(0.9996f, 999)]
    [InlineData(-1, -1000)]
    [InlineData(2.5f, 2500)]
    public void AxesTravelAsThousandths(float steering, int packed) =>
        Assert.Equal(packed, new PlayerInput { Steering = steering }.BuildPackedInput().Steering);

    [Fact]
    public void EveryThousandthComesBackAsItself()
    {
        // Because packing cuts off, an unpacked value a hair too close to zero would come back one
        // step smaller. Throttle runs the opposite way to cover both signs.
        for (var step = -1000; step <= 1000; step++)
        {
            var input = default(PlayerInput);
            input.BuildFromPackedInput(new PlayerInput.PackedInput(step, -step, 0, 0, 0, 0));
            Assert.Equal((step, -step), (input.BuildPackedInput().Steering, input.BuildPackedInput().Throttle));
        }
    }

    [Fact]
    public void AnInputIsReadAsItWasWrittenWholeOrAgainstAnother()
    {
        // 0.5127 is packed as 512 and comes back as 0.512.
        var expected = Busy with { Steering = 0.512f };
        // Brake, Gadget and IsReady are one bit each: 1 + 2 + 4 = 7.
        Assert.Equal(7, Busy.BuildPackedInput().Flags);
        var other = new PlayerInput { Steering = -1, Command = new PlayerCommand(PlayerCommandId.VehicleSuicide, -3) };
        foreach (var baseline in new[] { default, Busy, other })
        {
            // The whole input and the delta share one stream and are read in the order written, so
            // reading a wrong number of bits in the first would spoil the second.
            var writer = new BitWriter(memory);
            Busy.Serialize(ref writer);
            Busy.SerializeDelta(ref writer, baseline);
            var reader = new BitReader(writer.Finish());
            var whole = new PlayerInput { tick = 7 };
            whole.Deserialize(ref reader);
            // The delta needs the same baseline for reading as for writing. The tick is set
            // beforehand, so equality rests on the other fields.
            var delta = new PlayerInput { tick = 7 };
            delta.DeserializeDelta(ref reader, baseline);
            Assert.Equal((expected, expected), (whole, delta));
        }
    }

    [Fact]
    public void WhatDidNotChangeTakesSixBits()
    {
        var writer = new BitWriter(memory);
        Busy.SerializeDelta(ref writer, Busy);
        // Against an equal baseline only zero bits are written, and they fit in a single byte.
        Assert.Equal([0], writer.Finish().ToArray());
    }

    [Fact]
    public void AMissingInputGoesOnDrivingButDoesNothingTwice()
    {
        var input = new PlayerInput { tick = 9, Gadget = true };
        input.PredictFromPreviousSnapshot(Busy);
        // The input keeps its own tick 9 and takes over steering, throttle, brake and readiness.
        // Gadget, actions and command end up cleared, even the Gadget it had set itself.
        Assert.Equal(new PlayerInput { tick = 9, Steering = 0.5127f, Throttle = -1, Brake = true, IsReady = true }, input);
        // Predicting from its own result keeps the throttle, so several missing inputs in a row
        // drive on.
        input.PredictFromPreviousSnapshot(input);
        Assert.Equal(-1, input.Throttle);
        input.SetDefaultValues();
        Assert.Equal(new PlayerInput { tick = 9 }, input);
    }

    [Fact]
    public void AServerTakesNoMoreThanFullSteeringAndThrottle()
    {
        var input = new PlayerInput { Steering = 2.5f, Throttle = -100 };
        input.Sanitise();
        Assert.Equal((1, -1), (input.Steering, input.Throttle));
    }
}
