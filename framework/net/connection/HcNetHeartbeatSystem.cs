/*
 * Counts down four seconds, then sends a message of nine bytes over each connection: the protocol
 * byte and two times. Servers and clients both do so, but a client that sends inputs stays quiet.
 */
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>Keeps the times flowing on connections that have nothing else to say.</summary>
[UpdateIn<HcNetPreSimGroup>, UpdateAfter<HcNetServerSystem>, UpdateAfter<HcNetClientSystem>]
public sealed class HcNetHeartbeatSystem(World world) : EntitySystem(world)
{
    private const float HeartbeatEveryXSecs = 4;

    private readonly Query connections = world.Query<HcNetConnectionComponent, HcNetSnapshotAckComponent>();
    private float heartbeatTimer;

    protected override void OnStartRunning() => heartbeatTimer = HeartbeatEveryXSecs;

    protected override void OnUpdate()
    {
        heartbeatTimer -= Runtime.Current.Time.DeltaTime;
        if (heartbeatTimer > 0 || World.Find<HcNetDriverSystem>()?.Driver is not { } driver)
        {
            // While there is no driver the timer stays run down, so the first update that finds
            // one goes on at once.
            return;
        }

        // Restarted before the look at the inputs, so once these stop it can take up to four
        // seconds until the next heartbeat.
        heartbeatTimer = HeartbeatEveryXSecs;

        // Inputs carry the times as well. A heartbeat among them would vouch for commands that have got lost.
        if (World.Find<HcNetClientSystem>() is { SendsInputs: true })
        {
            return;
        }

        var localTime = HcNetUtility.GetTimestampMs();
        Span<byte> memory = stackalloc byte[1 + HcNetMessageHeader.TimesSize];
        foreach (var row in connections)
        {
            var writer = new BitWriter(memory);
            HcNetMessageHeader.Write(ref writer, HcNetProtocol.Heartbeat, row.Read<HcNetSnapshotAckComponent>(), localTime);
            driver.Send(row.Read<HcNetConnectionComponent>().connection, Pipeline.Unreliable, writer.Finish());
        }

        driver.Flush();
    }
}
