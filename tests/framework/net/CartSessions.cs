using System.Net;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Net;

/// <summary>The server of <see cref="Cart"/> players. It lets everybody in whose word is not 13.</summary>
internal sealed class CartServer(IHcNetDriverConfiguration configuration, IPEndPoint endPoint, params HcNetEntityKind[] kinds)
    : HcNetServerSessionState<CartInput, CartInputComponent>(configuration, endPoint, new HcNetEntitySerializer(kinds), "player")
{
    internal const byte BadWord = 13;

    private readonly Dictionary<int, byte> words = [];

    public List<string> Told { get; } = [];

    /// <summary>Whether a machine plays on for those who leave.</summary>
    public bool ReplacesPlayers { get; set; }

    protected override void OnListening() => Told.Add("listening");

    protected override void OnListeningFailed() => Told.Add("not listening");

    protected override bool OnRemoteClientAuthRequest(
        in HcRpcAuthRequest request, int clientNetworkId, ref BitReader reader, ref BitWriter writer)
    {
        words[clientNetworkId] = reader.ReadByte();
        writer.WriteByte(42);
        return reader.FailedReads == 0 && words[clientNetworkId] != BadWord;
    }

    protected override void OnSerializeRemoteClientData(int clientNetworkId, bool isLocalPlayer, ref BitWriter writer) =>
        writer.WriteByte(isLocalPlayer ? (byte)99 : words[clientNetworkId]);

    protected override void OnClientConnected(int clientNetworkId, IHcPlayer player) => Told.Add($"{clientNetworkId} came");

    protected override void OnClientDisconnected(int clientNetworkId, HcNetDisconnectReason reason) => Told.Add($"{clientNetworkId} left");

    protected override bool OnDisconnectedPlayerAboutToBeDestroyed(int clientNetworkId, IHcPlayer player) => !ReplacesPlayers;

    protected override void OnDisconnectedPlayerKeptAlive(int clientNetworkId, IHcPlayer player) =>
        RegisterLocalPlayer(player, clientNetworkId);
}

internal sealed class CartClient(
    IHcNetDriverConfiguration configuration, IPEndPoint endPoint, byte word, Func<CartInput> controls, params HcNetEntityKind[] kinds)
    : HcNetClientSessionState<CartInput, CartInputComponent>(
        configuration, endPoint, new HcNetEntityDeserializer(kinds), "player", "player")
{
    private IHcSession session = null!;

    public List<string> Told { get; } = [];

    public override void InitState(IHcSession session)
    {
        this.session = session;
        base.InitState(session);
    }

    protected override void OnSerializeLocalClientAuth(ref BitWriter writer) => writer.WriteByte(word);

    protected override void OnLocalClientAuthResponse(in HcRpcAuthResponse response, ref BitReader reader) =>
        Told.Add($"I am {response.clientNetworkId}, {reader.ReadByte()}");

    protected override void OnLocalClientPlayerCreated(int networkId, IHcPlayer player) =>
        session.RegisterPlayerInputSampler(player, new CartControls(controls));

    protected override void OnLocalClientDisconnected(HcNetDisconnectReason reason) => Told.Add($"lost: {reason}");

    protected override void OnRemoteClientConnected(in HcRpcClientConnected connected, ref BitReader reader) =>
        Told.Add($"{connected.clientNetworkId} is {reader.ReadByte()}");

    protected override void OnRemotePlayerCreated(int networkId, IHcPlayer player)
    {
    }

    protected override void OnRemoteClientDisconnected(in HcRpcClientDisconnected disconnected) =>
        Told.Add($"{disconnected.clientNetworkId} left");
}
