/*
 * Follows a player's input along its way, one stage to a test and without a connection. Inputs are
 * kept in a history buffer on the player entity, HcNetInputMessage packs the latest of them, and
 * HcNetApplyInputSystem puts the one for the current tick into CartInputComponent.
 * HcNetSentCommands decides which input may carry a command along. The tests play both ends
 * themselves: they fill the history by hand and read back the message, the component or the
 * commands.
 */
using Zell.Clankers.Input;
using Zell.Clankers.Tests.Session;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Net;

/// <summary>How inputs get from the player's hand to the tick that they are meant for.</summary>
public sealed class PlayerInputPathTests : SessionFixture
{
    private readonly Entity player;

    public PlayerInputPathTests()
    {
        player = Entities.Create();
        Entities.Add(player, new HcSimulationPlayer { id = 1 });
        Entities.Add<CartInputComponent>(player);
        Entities.AddBuffer<CartInput>(player);
    }

    private Buffer<CartInput> Inputs => Entities.Buffer<CartInput>(player);

    /// <summary>
    /// The window counts ticks, not inputs: 9 ticks back from 10 reach down to 2, so 1 stays out
    /// and the gaps are skipped. 11 is later than the tick asked for and is not sent. A window of 4
    /// at tick 2 stops at the beginning, and at tick 30 nothing is recent enough.
    /// </summary>
    [Theory]
    [InlineData(10, 3, "10 9 8")]
    [InlineData(10, 9, "10 9 8 5 2")]
    [InlineData(2, 4, "2 1")]
    [InlineData(30, 5, "")]
    public void AMessageRepeatsTheLatestInputsThatThereAre(uint tick, uint windowSize, string sent)
    {
        // Added out of order, while the message must come out with the latest first.
        foreach (var known in (uint[])[5, 1, 9, 2, 10, 8, 11])
        {
            Inputs.AddInput(InputAt(known));
        }

        var writer = new BitWriter(new byte[100]);
        HcNetInputMessage.Write(ref writer, Inputs, tick, windowSize, []);

        var reader = new BitReader(writer.Finish());
        Assert.True(HcNetInputMessage.TryReadCount(ref reader, out var count));
        var ticks = new List<uint>();
        // Each input is read against the one before it, the first against a default. Reading them
        // in another order would give wrong values.
        for (var baseline = default(CartInput); count > 0; count--)
        {
            Assert.True(HcNetInputMessage.TryRead(ref reader, baseline, out var input));
            Assert.Equal(InputAt(input.Tick), input);
            ticks.Add(input.Tick);
            baseline = input;
        }

        Assert.True(reader.IsAtEnd);
        Assert.Equal(sent, string.Join(' ', ticks));
    }

    [Fact]
    public void AHistoryForgetsTheOldestInput()
    {
        for (var tick = 51u; tick > 0; tick--)
        {
            Inputs.AddInput(InputAt(tick));
        }

        Inputs.AddInput(new CartInput { Tick = 30, Push = -1 });

        Assert.Equal(50, Inputs.Count);
        // Oldest goes by tick, not by arrival. With 51 down to 2 the history is full; 1 comes in
        // and pushes out 2, the lowest tick held until then, while 51, which came first, stays.
        Assert.True(Inputs.HasTickAt(1) && !Inputs.HasTickAt(2) && Inputs.HasTickAt(51));
        Assert.True(Inputs.GetInputAtTick(30, out var replaced) && replaced.Push == -1);
    }

    /// <summary>Who is not heard of goes on as he did for a while, and then lets go. What he asked for once is not repeated.</summary>
    [Fact]
    public void AMissingInputFollowsFromTheOneBeforeForElevenTicks()
    {
        Session.QueueWorldModifier(new HcAddNetworkSimulationSystemsModifier());
        Session.QueueWorldModifier((_, context) => context.RequestSystem<HcNetApplyInputSystem<CartInput, CartInputComponent>>());
        Entities.Write<CartInputComponent>(player).Input = new CartInput { Push = -1 };
        Inputs.AddInput(new CartInput { Tick = 2, Push = 1, Throw = true });
        // Leaves ticks 3 to 14 without input: twelve, one more than are bridged.
        Inputs.AddInput(new CartInput { Tick = 15, Push = 0.5f });

        var applied = new List<(float, bool)>();
        for (var tick = 1; tick <= 15; tick++)
        {
            RunFrame();
            var input = Entities.Read<CartInputComponent>(player).Input;
            applied.Add((input.Push, input.Throw));
        }

        // Tick 1 has no earlier input and keeps the -1 set above. Tick 2 throws, 3 to 13 repeat
        // the push without the throw, 14 lets go, and 15 has its own input again.
        Assert.Equal([(-1, false), (1, true), .. Enumerable.Repeat((1f, false), 11), (0, false), (0.5f, false)], applied);
    }

    /// <summary>A message has room for so many inputs, and the server reads none that claims to have more.</summary>
    [Fact]
    public void CommandsWaitWhileTheServerSaysNothingOfThoseBefore()
    {
        var history = Entities.AddBuffer<PlayerInput>(player);
        var commands = new HcNetSentCommands<PlayerInput>();
        var sent = new List<int>();
        Send(1, 40);
        // The other 24 commands wait, since no more than 16 may be unconfirmed.
        Assert.Equal(Enumerable.Range(1, 16), sent);

        commands.Confirm(heardAt: 10);
        Send(41, 60);
        commands.Confirm(heardAt: 100);
        Send(61, 80);
        // The last round can send at most 16 of the 24 that waited, so at least 8 must have gone
        // after the first confirmation. None is lost, doubled or out of order.
        Assert.Equal(Enumerable.Range(1, 40), sent);

        void Send(uint first, uint last)
        {
            for (var tick = first; tick <= last; tick++)
            {
                // From tick 41 on the player asks for nothing new, and his inputs only offer room
                // to what still waits.
                var command = tick <= 40 ? new PlayerCommand(PlayerCommandId.ChangeVehicle, (int)tick) : default;
                var input = new PlayerInput { Tick = tick, Command = command };
                // Place may change the command in the input, so it must come before AddInput, or
                // the history would hold something other than what is sent.
                commands.Place(ref input, history, now: tick);
                history.AddInput(input);
                sent.AddRange(input.HasCommand ? [input.Command.Arg0] : []);
            }
        }
    }

    /// <summary>
    /// Eighths are exact in a float, so the test can compare without tolerance. Neighbouring ticks
    /// differ in both push and throw, so a mix-up shows.
    /// </summary>
    private static CartInput InputAt(uint tick) => new() { Tick = tick, Push = tick / 8f, Throw = tick % 2 == 0 };
}
