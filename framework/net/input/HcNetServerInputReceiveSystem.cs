using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>On a server: keeps the inputs that have arrived in time, and notes which, for the clients to see.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<HcPlayerInputSystem>, UpdateBefore<HcNetEntitySpawnGroup>, UpdateAlways]
public sealed class HcNetServerInputReceiveSystem<TInput>(World world) : EntitySystem(world)
    where TInput : struct, IHcNetPlayerInput<TInput>
{
    protected override void OnUpdate()
    {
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
                    Receive(message, history, referenceTick, ref ack);
                }
            }

            messages.Clear();
            ack.ApplyPreviousServerInputMask(previousMask, referenceTick);
        }
    }

    private static void Receive(ReadOnlySpan<byte> message, Buffer<TInput> history, uint referenceTick, ref HcNetSnapshotAckComponent ack)
    {
        var reader = new BitReader(message);
        if (!HcNetInputMessage.TryReadCount(ref reader, out var count))
        {
            return;
        }

        var baseline = default(TInput);
        for (; count > 0 && HcNetInputMessage.TryRead(ref reader, baseline, out var input); count--)
        {
            baseline = input;
            ack.UpdateServerInputAck(referenceTick, input.Tick);
            if (input.Tick >= referenceTick && !history.HasTickAt(input.Tick))
            {
                input.Sanitise();
                history.AddInput(input);
            }
        }
    }
}
