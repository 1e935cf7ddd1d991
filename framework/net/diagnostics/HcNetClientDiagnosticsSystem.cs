using Zell.Engine.Canvas;
using Zell.Engine.Entities;
using Zell.Engine.Maths;

namespace Zell.Halcyon.Net;

/// <summary>Draws how the client's connection went in the last seconds.</summary>
[UpdateIn<HcNetPostSimGroup>, UpdateAfter<HcNetClientEntityEndSystem>]
public sealed class HcNetClientDiagnosticsSystem(World world) : EntitySystem(world)
{
    private const string InputSize = "Input Size";
    private const string RequiredTicksAhead = "Required Ticks Ahead";
    private const string TicksAhead = "Ticks Ahead";
    private const string EstimatedRtt = "Estimated RTT";
    private const string DeviationRtt = "Deviation RTT";
    private const string ServerRecv = "Server Recv";
    private const string Status = "Status";
    private const string EndPoint = "End Point";
    private const string SnapshotAck = "Snapshot Ack";
    private const string InputAck = "Input Ack";

    private static readonly Color Cyan = Color.Hex(0x00FFFF);
    private static readonly Color Red = Color.Hex(0xFF0000);
    private static readonly Color Yellow = Color.Hex(0xFFEB04);
    private static readonly Color Magenta = Color.Hex(0xFF00FF);
    private static readonly Color Green = Color.Hex(0x00FF00);

    private uint previouslyReceivedTick;

    protected override void OnStartRunning()
    {
        DebugGUI.SetGraphProperties(InputSize, InputSize, 0, 100, 0, Cyan, autoScale: true);
        DebugGUI.SetGraphProperties(RequiredTicksAhead, RequiredTicksAhead, 0, 20, 0, Red, autoScale: false);
        DebugGUI.SetGraphProperties(TicksAhead, TicksAhead, 0, 20, 0, Yellow, autoScale: false);
        DebugGUI.SetGraphProperties(EstimatedRtt, EstimatedRtt, 0, 300, 1, Magenta, autoScale: false);
        DebugGUI.SetGraphProperties(DeviationRtt, DeviationRtt, 0, 300, 1, Green, autoScale: false);
        DebugGUI.SetGraphProperties(ServerRecv, ServerRecv, 0, 4, 1, Cyan, autoScale: false);
    }

    protected override void OnUpdate()
    {
        if (World.Find<HcNetClientSystem>() is not { } client || World.Find<HcNetClientEntitySystem>() is not { } entities)
        {
            return;
        }

        var ack = client.GetClientAckData();
        DebugGUI.Graph(InputSize, client.GetInputSendSize());
        DebugGUI.Graph(RequiredTicksAhead, client.RequiredPredictionTicksAheadOfServer);
        DebugGUI.Graph(TicksAhead, client.PredictedTicksAheadOfServer);
        DebugGUI.Graph(EstimatedRtt, ack.EstimatedRtt);
        DebugGUI.Graph(DeviationRtt, ack.DeviationRtt);
        DebugGUI.Graph(ServerRecv, entities.LastValidatedTick == previouslyReceivedTick ? 2 : 3);
        previouslyReceivedTick = entities.LastValidatedTick;

        DebugGUI.LogPersistent(Status, $"Status: {client.ClientStatus}");
        DebugGUI.LogPersistent(EndPoint, HcNetUtility.Describe(client.EndPoint));
        DebugGUI.LogPersistent(SnapshotAck, $"Snapshot Ack: {ack.ClientSnapshotAckMask}");
        DebugGUI.LogPersistent(InputAck, $"Input Ack: {ack.ServerInputAckMask}");
    }

    protected override void OnDestroy()
    {
        foreach (var graph in (ReadOnlySpan<string>)[InputSize, RequiredTicksAhead, TicksAhead, EstimatedRtt, DeviationRtt, ServerRecv])
        {
            DebugGUI.RemoveGraph(graph);
        }

        foreach (var line in (ReadOnlySpan<string>)[Status, EndPoint, SnapshotAck, InputAck])
        {
            DebugGUI.RemovePersistent(line);
        }
    }
}
