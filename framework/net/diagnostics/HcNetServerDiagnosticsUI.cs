using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Halcyon.Net;

/// <summary>Writes over a running match how a server's connections are doing: how many, and the first one in full.</summary>
public sealed class HcNetServerDiagnosticsUI : Behaviour
{
    private IHcNetServerSession? serverSession;

    public Label? Info { get; set; }

    public void Initialize(IHcNetServerSession? serverSession) => this.serverSession = serverSession;

    internal static string Describe(IHcNetServerInterface server)
    {
        var ids = server.GetAllNetworkIds();
        var sizes = server.GetAllSnapshotSendSizes();
        var isAnybodyThere = ids.Length > 0 && sizes.Length > 0;
        var details = isAnybodyThere && server.TryGetClientAckData(server.GetNetworkEntity(ids[0]), out var ack)
            ? $"Snapshot Size: {sizes[0]}\n{ack}"
            : "";
        return $"""
            Status: {server.ServerStatus}
            End Point: {HcNetUtility.Describe(server.EndPoint)}
            Connected Clients: {server.ConnectedClientCount}
            {details}

            """;
    }

    protected override void OnUpdate()
    {
        if (Info is not null && serverSession?.Server is { } server)
        {
            Info.Text = Describe(server);
        }
    }
}
