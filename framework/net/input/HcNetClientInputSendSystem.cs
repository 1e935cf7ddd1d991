using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>On a client: keeps the input of each step and sends it to the server, again and again while it may have got lost.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAfter<HcPlayerInputSystem>, UpdateBefore<HcNetEntitySpawnGroup>]
public sealed class HcNetClientInputSendSystem<TInput, TInputCom>(World world) : EntitySystem(world)
    where TInput : struct, IHcNetPlayerInput<TInput>
    where TInputCom : struct, IHcNetPlayerInputComponent<TInput>
{
    private readonly Query localClientPlayer = world
        .Query<HcSimulationPlayer, Buffer<TInput>, TInputCom>().Without<HcNetClientRemotePlayer>();

    private readonly HcNetSentCommands<TInput> commands = new();
    private readonly byte[] message = new byte[NetDriver.MaxUnreliableSize];

    protected override void OnUpdate()
    {
        var client = World.System<HcNetClientSystem>();
        if (!client.SendsInputs)
        {
            return;
        }

        var time = Entities.Singleton<HcNetClientTime>();
        foreach (var player in localClientPlayer)
        {
            var history = player.Buffer<TInput>();
            FillSkippedTicks(history, time);
            var input = AsSent(player.Read<TInputCom>().Input, time.targetPredictionTick);
            var (ack, now) = (client.GetClientAckData(), HcNetUtility.GetTimestampMs());
            commands.Confirm(ack.LastReturnedTime);
            commands.Place(ref input, history, now);
            history.AddInput(input);
            client.InputSendSize = Send(client.ClientConnection, history, time, ack, now);
            return;
        }
    }

    /// <summary>
    /// Who has fewer frames than the server has ticks skips some. For those he says what both ends suppose anyway: without a word
    /// he would count as late, and be sent ever further ahead.
    /// </summary>
    private static void FillSkippedTicks(Buffer<TInput> history, in HcNetClientTime time)
    {
        if (!history.GetClosestInputAtTick(time.targetPredictionTick - 1, out var last))
        {
            return;
        }

        for (var tick = Math.Max(last.Tick, time.lastValidatedTick) + 1; tick < time.targetPredictionTick; tick++)
        {
            var skipped = new TInput { Tick = tick };
            skipped.PredictFromPreviousSnapshot(last);
            history.AddInput(skipped);
        }
    }

    /// <summary>The input as the server will read it: with finer numbers the client would be corrected all the time.</summary>
    private TInput AsSent(TInput input, uint tick)
    {
        var writer = new BitWriter(message);
        input.Serialize(ref writer);
        var reader = new BitReader(writer.Finish());
        input.Deserialize(ref reader);
        input.Tick = tick;
        return input;
    }

    private int Send(Connection connection, Buffer<TInput> history, in HcNetClientTime time, in HcNetSnapshotAckComponent ack, uint now)
    {
        var writer = new BitWriter(message);
        HcNetMessageHeader.Write(ref writer, HcNetProtocol.PlayerInput, ack, now);
        writer.WriteUInt(ack.ClientLastReceivedSnapshotTick);
        ack.ClientSnapshotAckMask.Serialize(ref writer);
        HcNetInputMessage.Write(ref writer, history, time.targetPredictionTick, time.GetInputSpamWindowSize(), commands.Unconfirmed);

        var driver = World.System<HcNetDriverSystem>().Driver!;
        driver.Send(connection, Pipeline.Unreliable, writer.Finish());
        driver.Flush();
        return writer.Length;
    }
}
