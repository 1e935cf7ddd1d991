using System.Globalization;
using System.Net;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Halcyon.Net;

/// <summary>Writes over a running match how the client's connection is doing.</summary>
public sealed class HcNetClientDiagnosticsUI : Behaviour
{
    private IHcNetClientSession? clientSession;

    public Label? Info { get; set; }

    public void Initialize(IHcNetClientSession? clientSession) => this.clientSession = clientSession;

    internal static string Describe(IHcNetClientInterface client) => string.Create(
        CultureInfo.InvariantCulture,
        $"""
        Status: {client.ClientStatus}
        End Point: {HcNetUtility.Describe(client.EndPoint)}
        Required Ticks Ahead: {client.RequiredPredictionTicksAheadOfServer}
        Ticks Ahead Factor {client.TicksAheadFactor}
        Total Missed Inputs {client.TotalMissedInputs}
        {client.GetClientAckData()}
        Ticks over last received: {client.PredictedTicksAheadOfServer}
        Time Scale: {client.AdjustedTimeScale}
        Input Size: {client.GetInputSendSize()}
        Snapshot Size: {client.GetSnapshotRecvSize()}

        """);

    protected override void OnUpdate()
    {
        if (Info is not null && clientSession?.Client is { } client)
        {
            Info.Text = Describe(client);
        }
    }
}
