using System.Net;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// Makes a session the client of a server: connects, and turns the players that the server tells of into players of the session.
/// Add it before the states that bring the rules of the game, and in the same frame as the level.
/// </summary>
/// <param name="driverConfiguration">The settings of the network.</param>
/// <param name="endPoint">Where the server is.</param>
/// <param name="deserializer">How the game's entities are received.</param>
/// <param name="localPlayerArchetypeKey">What the player at this machine gets.</param>
/// <param name="remotePlayerArchetypeKey">What all others get.</param>
public abstract class HcNetClientSessionState<TInput, TInputCom>(
    IHcNetDriverConfiguration driverConfiguration,
    IPEndPoint endPoint,
    IHcNetEntityDeserializer deserializer,
    string localPlayerArchetypeKey,
    string remotePlayerArchetypeKey) : IHcSessionState, IHcNetClientSession
    where TInput : struct, IHcNetPlayerInput<TInput>
    where TInputCom : struct, IHcNetPlayerInputComponent<TInput>
{
    private readonly Borrowed borrowed = new();
    private readonly Dictionary<int, IHcPlayer> remotePlayers = [];
    private HcNetClientSystem? client;
    private IHcSession? session;
    private IHcPlayer? localPlayer;

    public IHcNetClientInterface? Client => client;

    private IHcSession Session => session ?? throw new InvalidOperationException("The state belongs to no session.");

    public virtual void InitState(IHcSession session)
    {
        this.session = session;
        var registerCustomRpcs = CreateRegisterCustomRpcsFunc();
        session.QueueWorldModifier((_, context) => RequestSystems(context, registerCustomRpcs), _ => Connect());
    }

    public virtual void DestroyState(IHcSession session)
    {
        client = null;
        borrowed.Return(session);
    }

    /// <summary>What the server must have in common with this client, or it refuses to talk.</summary>
    protected virtual ReadOnlyMemory<byte> Agreement => default;

    /// <inheritdoc cref="HcNetDriverSystem.Invitation"/>
    protected virtual Hash128 Invitation => default;

    /// <summary>What registers the game's own remote calls, if it has any.</summary>
    protected virtual RegisterCustomRpcsFunc? CreateRegisterCustomRpcsFunc() => null;

    /// <summary>Writes what the server must know to let the player in, at most 255 bytes.</summary>
    protected abstract void OnSerializeLocalClientAuth(ref BitWriter writer);

    /// <summary>The server lets the player in.</summary>
    protected abstract void OnLocalClientAuthResponse(in HcRpcAuthResponse response, ref BitReader reader);

    protected abstract void OnLocalClientPlayerCreated(int networkId, IHcPlayer player);

    /// <summary>The connection is gone, and with it the local player.</summary>
    protected abstract void OnLocalClientDisconnected(HcNetDisconnectReason reason);

    /// <summary>Another player is about to come, with what the server's game wrote of him.</summary>
    protected abstract void OnRemoteClientConnected(in HcRpcClientConnected connected, ref BitReader reader);

    protected abstract void OnRemotePlayerCreated(int networkId, IHcPlayer player);

    /// <summary>Another player has gone.</summary>
    protected abstract void OnRemoteClientDisconnected(in HcRpcClientDisconnected disconnected);

    /// <summary>Whether the player at this machine goes with his connection. If not, <see cref="RemoveLocalPlayer"/> is to be called later.</summary>
    protected virtual bool OnLocalPlayerAboutToBeDestroyed(HcNetDisconnectReason reason) => true;

    /// <summary>Ends what the connection was for.</summary>
    protected void RemoveLocalPlayer(HcNetDisconnectReason reason)
    {
        if (localPlayer is not null)
        {
            Session.DestroyPlayer(localPlayer);
            localPlayer = null;
        }

        OnLocalClientDisconnected(reason);
    }

    /// <summary>Asks a server again that has refused the client or not answered.</summary>
    protected void CallAgain() => client?.Connect(driverConfiguration, endPoint);

    private void RequestSystems(IHcWorldModifyContext context, RegisterCustomRpcsFunc? registerCustomRpcs)
    {
        var rpcs = borrowed.Connection(context);
        client = borrowed.System<HcNetClientSystem>(context);
        borrowed.Prediction<TInput, TInputCom>(context);
        borrowed.System<HcNetApplyInitialSnapshotSystem>(context);
        borrowed.System<HcNetClientInputSendSystem<TInput, TInputCom>>(context);
        registerCustomRpcs?.Invoke(rpcs, context);
    }

    private void Connect()
    {
        client!.OnSerializeClientAuthRequestFunc = OnSerializeLocalClientAuth;
        client.OnClientAuthResponseReceivedFunc = CreateLocalPlayer;
        client.OnClientDisconnectedFunc = OnDisconnected;
        client.OnRemoteClientConnectedFunc = CreateRemotePlayer;
        client.OnRemoteClientDisconnectedFunc = RemoveRemotePlayer;
        var driver = Session.SimulationWorld.System<HcNetDriverSystem>();
        (driver.Agreement, driver.Invitation) = (Agreement, Invitation);
        client.Connect(driverConfiguration, endPoint);
    }

    private void CreateLocalPlayer(in HcRpcAuthResponse response, ref BitReader reader)
    {
        OnLocalClientAuthResponse(response, ref reader);
        var id = response.clientNetworkId;
        localPlayer = Session.CreatePlayer();
        localPlayer.AddPlayerState(Session, new HcNetPlayerState<TInput, TInputCom>(id, isRemotePlayerOnClient: false));
        Session.GetPlayerArchetype(localPlayerArchetypeKey)?.ApplyToPlayer(Session, localPlayer);
        client!.RegisterPlayerEntity(id, Session.GetPlayerEntity(localPlayer));

        // Changes wait for the level to be loaded, and so does the first snapshot.
        Session.QueueWorldModifier((_, context) =>
        {
            borrowed.System<HcNetClientEntitySystem>(context).InitializeDeserializer(deserializer);
            borrowed.System<HcNetClientEntityEndSystem>(context);
        });
        OnLocalClientPlayerCreated(id, localPlayer);
    }

    private void OnDisconnected(HcNetDisconnectReason reason)
    {
        if (localPlayer is null || OnLocalPlayerAboutToBeDestroyed(reason))
        {
            RemoveLocalPlayer(reason);
        }
    }

    private void CreateRemotePlayer(in HcRpcClientConnected connected, ref BitReader reader)
    {
        OnRemoteClientConnected(connected, ref reader);
        var id = connected.clientNetworkId;
        DestroyRemotePlayer(id);
        var player = Session.CreatePlayer(remotePlayerArchetypeKey);
        player.AddPlayerState(Session, new HcNetPlayerState<TInput, TInputCom>(id, isRemotePlayerOnClient: true));
        remotePlayers.Add(id, player);
        client!.RegisterPlayerEntity(id, Session.GetPlayerEntity(player));
        OnRemotePlayerCreated(id, player);
    }

    private void RemoveRemotePlayer(HcRpcClientDisconnected disconnected)
    {
        DestroyRemotePlayer(disconnected.clientNetworkId);
        OnRemoteClientDisconnected(disconnected);
    }

    private void DestroyRemotePlayer(int networkId)
    {
        if (remotePlayers.Remove(networkId, out var player))
        {
            Session.DestroyPlayer(player);
        }
    }
}
