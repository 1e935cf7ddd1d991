using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>On a server: keeps the inputs that have arrived, and notes which, for the clients to see.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<HcPlayerInputSystem>, UpdateBefore<HcNetEntitySpawnGroup>, UpdateAlways]
public sealed class HcNetServerInputReceiveSystem<TInput>(World world) : EntitySystem(world)
    where TInput : struct, IHcNetPlayerInput<TInput>
{
    private readonly Dictionary<Entity, LateCommands> lateCommands = [];

    /// <summary>Lets a command that came too late ride in the player's next input.</summary>
    internal void GiveLateCommand(Entity player, ref TInput input) => lateCommands.GetValueOrDefault(player)?.Waiting.GiveTo(ref input);

    protected override void OnUpdate()
    {
        ForgetPlayersWhoLeft();
        var server = World.System<HcNetServerSystem>();

        // The snapshot that this step will send. Clients count their inputs from there.
        var referenceTick = Entities.Singleton<HcTime>().simulationTick + 1;
        foreach (var connection in server.AcceptedNetworkConnectionQuery)
        {
            ref var ack = ref connection.Write<HcNetSnapshotAckComponent>();
            var previousMask = ack.ServerInputAckMask;
            ack.ResetCurrentServerInputAck();

            var messages = connection.Buffer<HcNetInPlayerInputBufferElement>();
            if (server.TryGetPlayerEntity(connection.Read<HcNetIdComponent>().id, out var player) && Entities.Has<Buffer<TInput>>(player))
            {
                var history = Entities.Buffer<TInput>(player);
                for (var pieces = new BitReader(messages.Bytes); HcNetPieces.TryRead(ref pieces, out var message);)
                {
                    Receive(message, history, CommandsOf(player), referenceTick, ref ack);
                }
            }

            messages.Clear();
            ack.ApplyPreviousServerInputMask(previousMask, referenceTick);
        }
    }

    private LateCommands CommandsOf(Entity player)
    {
        if (!lateCommands.TryGetValue(player, out var commands))
        {
            lateCommands.Add(player, commands = new LateCommands());
        }

        return commands;
    }

    private void ForgetPlayersWhoLeft()
    {
        foreach (var player in lateCommands.Keys)
        {
            if (!Entities.Exists(player))
            {
                lateCommands.Remove(player);
            }
        }
    }

    private static void Receive(
        ReadOnlySpan<byte> message,
        Buffer<TInput> history,
        LateCommands lateCommands,
        uint referenceTick,
        ref HcNetSnapshotAckComponent ack)
    {
        var reader = new BitReader(message);
        if (!HcNetInputMessage.TryReadCount(ref reader, out var count))
        {
            return;
        }

        // A message has all commands of those before it, but for those that the client knows to be here.
        var newestCommand = lateCommands.NewestTick;
        var baseline = default(TInput);
        for (; count > 0 && HcNetInputMessage.TryRead(ref reader, baseline, out var input); count--)
        {
            baseline = input;
            ack.UpdateServerInputAck(referenceTick, input.Tick);
            var isNewCommand = input.HasCommand && input.Tick > newestCommand;
            if (isNewCommand)
            {
                lateCommands.NewestTick = Math.Max(lateCommands.NewestTick, input.Tick);
            }

            if (history.HasTickAt(input.Tick))
            {
                continue;
            }

            input.Sanitise();
            if (input.Tick < referenceTick)
            {
                // What is done once waits for a later tick. For the rest, how he drove a moment ago is the best to go on from.
                if (isNewCommand)
                {
                    lateCommands.Waiting.Add(input);
                }

                input.TakeCommand(default);
            }

            history.AddInput(input);
        }
    }

    private sealed class LateCommands
    {
        internal HcNetCommandQueue<TInput> Waiting { get; } = new();

        /// <summary>The tick of the newest command that has come, late or in time.</summary>
        internal uint NewestTick { get; set; }
    }
}
