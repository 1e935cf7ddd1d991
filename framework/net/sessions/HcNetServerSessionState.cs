using System.Diagnostics.CodeAnalysis;
using System.Net;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// Makes a session a server: listens, and turns the clients that may play into players of the session. Add it before the states
/// that bring the rules of the game, and in the same frame as the level.
/// </summary>
/// <param name="driverConfiguration">The settings of the network.</param>
/// <param name="endPoint">Where to listen.</param>
/// <param name="serializer">How the game's entities are sent.</param>
/// <param name="serverPlayerArchetypeKey">What the player of each client gets.</param>
public abstract class HcNetServerSessionState<TInput, TInputCom>(
    IHcNetDriverConfiguration driverConfiguration,
    IPEndPoint endPoint,
    IHcNetEntitySerializer serializer,
    string serverPlayerArchetypeKey) : IHcSessionState, IHcNetServerSession
    where TInput : struct, IHcNetPlayerInput<TInput>
    where TInputCom : struct, IHcNetPlayerInputComponent<TInput>
{
    private readonly Borrowed borrowed = new();
    private readonly Dictionary<int, IHcPlayer> remotePlayers = [];
    private HcNetServerSystem? server;
    private IHcSession? session;

    public IHcNetServerInterface? Server => server;

    public IHcNetEntitySerializer Serializer => serializer;

    private IHcSession Session => session ?? throw new InvalidOperationException("The state belongs to no session.");

    private HcNetServerSystem RunningServer => server ?? throw new InvalidOperationException("The server's systems are not there.");

    public virtual void InitState(IHcSession session)
    {
        this.session = session;
        var registerCustomSystems = CreateCustomSystemsDelegate();
        session.QueueWorldModifier((_, context) => RequestSystems(context, registerCustomSystems), _ => Listen());
    }

    public virtual void DestroyState(IHcSession session)
    {
        server = null;
        borrowed.Return(session);
    }

    /// <summary>The player of a client.</summary>
    public IHcPlayer? GetRemotePlayer(int clientNetworkId) => remotePlayers.GetValueOrDefault(clientNetworkId);

    /// <summary>The number that a player registered now would get.</summary>
    public int PeekNextNetworkId(int desiredNetworkId = -1) => RunningServer.PeekNextNetworkId(desiredNetworkId);

    /// <summary>
    /// Makes a player at the server itself known to all clients, under a number that is free. Returns it, or -1 when there is none:
    /// then the player stays unknown.
    /// </summary>
    public int RegisterLocalPlayer(IHcPlayer player, int desiredNetworkId = -1, Action<int>? networkIdAssignedCallback = null)
    {
        var id = RunningServer.RegisterLocalPlayer(Session.GetPlayerEntity(player), desiredNetworkId, networkIdAssignedCallback);
        if (id >= 0)
        {
            player.RemovePlayerState<HcNetPlayerState<TInput, TInputCom>>(Session);
            player.AddPlayerState(Session, new HcNetPlayerState<TInput, TInputCom>(id, isRemotePlayerOnClient: false));
        }

        return id;
    }

    /// <summary>Takes the number from a player at the server itself and tells the clients that he has gone.</summary>
    public void UnregisterLocalPlayer(int networkId) => RunningServer.UnregisterLocalPlayer(networkId);

    public void UnregisterAndDestroyLocalPlayer(int networkId)
    {
        if (TryGetLocalPlayer(networkId, out var player, out _) && RunningServer.UnregisterLocalPlayer(networkId))
        {
            Session.DestroyPlayer(player);
        }
    }

    public bool TryGetLocalPlayerEntity(int networkId, out Entity entity) => RunningServer.TryGetPlayerEntity(networkId, out entity);

    public bool TryGetLocalPlayer(int networkId, [NotNullWhen(true)] out IHcPlayer? player, out Entity playerEntity)
    {
        player = TryGetLocalPlayerEntity(networkId, out playerEntity) ? Session.GetPlayerForEntity(playerEntity) : null;
        return player is not null;
    }

    /// <summary>What clients must have in common with this server to be heard.</summary>
    protected virtual ReadOnlyMemory<byte> Agreement => default;

    /// <inheritdoc cref="HcNetDriverSystem.Invitations"/>
    protected virtual IReadOnlyCollection<Hash128> Invitations => [];

    /// <summary>Decides whether a client may play.</summary>
    protected abstract bool OnRemoteClientAuthRequest(
        in HcRpcAuthRequest request, int clientNetworkId, ref BitReader reader, ref BitWriter writer);

    /// <summary>Writes what other clients must know of a player, at most 255 bytes.</summary>
    protected abstract void OnSerializeRemoteClientData(int clientNetworkId, bool isLocalPlayer, ref BitWriter writer);

    protected abstract void OnClientConnected(int clientNetworkId, IHcPlayer player);

    protected abstract void OnClientDisconnected(int clientNetworkId, HcNetDisconnectReason reason);

    /// <summary>Whether the player of a client that has gone goes as well.</summary>
    protected virtual bool OnDisconnectedPlayerAboutToBeDestroyed(int clientNetworkId, IHcPlayer player) => true;

    /// <summary>Takes care of a player who stays although his client has gone.</summary>
    protected virtual void OnDisconnectedPlayerKeptAlive(int clientNetworkId, IHcPlayer player) => Session.DestroyPlayer(player);

    /// <summary>The server takes calls from now on.</summary>
    protected virtual void OnListening()
    {
    }

    /// <summary>The server can't take calls, because somebody else listens there or the address is not ours.</summary>
    protected virtual void OnListeningFailed()
    {
    }

    /// <summary>What registers the game's own remote calls and systems, if it has any.</summary>
    protected virtual RegisterCustomRpcsFunc? CreateCustomSystemsDelegate() => null;

    private void RequestSystems(IHcWorldModifyContext context, RegisterCustomRpcsFunc? registerCustomSystems)
    {
        var rpcs = borrowed.Connection(context);
        server = borrowed.System<HcNetServerSystem>(context);
        borrowed.Prediction<TInput, TInputCom>(context);
        borrowed.System<HcNetServerInputReceiveSystem<TInput>>(context);
        borrowed.System<HcNetServerEntitySystem>(context).InitializeSerializer(serializer, driverConfiguration);
        registerCustomSystems?.Invoke(rpcs, context);
    }

    private void Listen()
    {
        server!.OnClientAuthRequest = OnRemoteClientAuthRequest;
        server.OnSerializeClientData = OnSerializeRemoteClientData;
        server.OnClientConnected = CreatePlayer;
        server.OnClientDisconnected = RemovePlayer;
        var driver = Session.SimulationWorld.System<HcNetDriverSystem>();
        (driver.Agreement, driver.Invitations) = (Agreement, Invitations);
        if (server.Listen(driverConfiguration, endPoint))
        {
            OnListening();
        }
        else
        {
            OnListeningFailed();
        }
    }

    private void CreatePlayer(int networkId)
    {
        var player = Session.CreatePlayer(serverPlayerArchetypeKey);
        player.AddPlayerState(Session, new HcNetPlayerState<TInput, TInputCom>(networkId, isRemotePlayerOnClient: false));
        remotePlayers.Add(networkId, player);
        RunningServer.RegisterRemotePlayerEntity(networkId, Session.GetPlayerEntity(player));
        OnClientConnected(networkId, player);
    }

    private void RemovePlayer(int networkId, HcNetDisconnectReason reason)
    {
        if (!remotePlayers.Remove(networkId, out var player))
        {
            OnClientDisconnected(networkId, reason);
        }
        else if (OnDisconnectedPlayerAboutToBeDestroyed(networkId, player))
        {
            Session.DestroyPlayer(player);
            OnClientDisconnected(networkId, reason);
        }
        else
        {
            OnClientDisconnected(networkId, reason);
            OnDisconnectedPlayerKeptAlive(networkId, player);
        }
    }
}
