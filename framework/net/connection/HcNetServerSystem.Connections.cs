/*
 * Takes connections through their life on the server. A new one gets an entity and a number, its
 * request to play is put to the game's callback, and an accepted client is introduced to the
 * others while a refused one is marked and sent away later. Leaving goes by way of components:
 * HcNetRequestDisconnectComponent makes Disconnect close the connection, and the
 * HcNetDisconnectedComponent that it leaves lets ForgetDisconnected destroy the entity and free
 * the number in a later update.
 */
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

public sealed partial class HcNetServerSystem
{
    // A client that is refused closes the connection itself once it has read the answer.
    private const float TimeToReadRefusalSecs = 2;

    // Who loads a level acknowledges nothing for a while. Who never does makes us remember ever more for him.
    private const float MaxSilenceSecs = 120;

    // Even over the worst line a client has read a snapshot of the last three seconds.
    private const int MaxTicksBehind = 90;

    private readonly Query refusedConnections;
    private readonly Query disconnectRequests;
    private readonly Query disconnected;

    protected override void OnUpdate()
    {
        // Comes first, so that numbers given back here can go to connections accepted in the same
        // update.
        ForgetDisconnected();
        if (ServerStatus != HcNetworkServerStatus.Listening)
        {
            return;
        }

        // The status is Listening only after HcNetDriverSystem.Listen has succeeded, so the driver
        // and its configuration exist from here on.
        var driverSystem = World.System<HcNetDriverSystem>();
        Entities.Singleton<HcTime>().timeScale = driverSystem.Configuration!.ServerTimeScale;
        foreach (var rpc in Rpcs.Received)
        {
            if (Entities.TryRead<HcRpcAuthRequest>(rpc, out var request))
            {
                Authenticate(request, rpc, driverSystem.Driver!);
            }
        }

        AcceptConnections(driverSystem.Driver!);
        var commands = World.System<HcNetPreSimEcbs>().Commands;
        SendRefusedAway(commands);
        SendSilentAway(commands);
        Disconnect(driverSystem.Driver!, commands);
    }

    /// <summary>Gives every connection that has come about an entity and a number.</summary>
    private void AcceptConnections(NetDriver driver)
    {
        while (driver.Accept() is { IsNone: false } connection)
        {
            var id = networkIds.Take();
            if (id == HcNetNetworkIds.None)
            {
                // Players at the server itself draw on the same 255 numbers. When none is left the
                // connection is closed before it has an entity, so there is nothing to forget
                // later.
                driver.Disconnect(connection);
                continue;
            }

            Entities.Add(HcNetConnectionComponent.CreateEntity(Entities, connection), new HcNetIdComponent { id = id });
        }
    }

    private void Authenticate(in HcRpcAuthRequest request, Entity rpc, NetDriver driver)
    {
        var connection = Entities.Read<HcNetRpcRecvRequestComponent>(rpc).sourceConnectionEntity;
        // The sender may be gone already: ForgetDisconnected ran earlier in this update and
        // destroys the entities of connections that have ended.
        var hasLeft = !Entities.Has<HcNetIdComponent>(connection) || Entities.Has<HcNetRequestDisconnectComponent>(connection);
        if (hasLeft || Entities.Has<RefusedClient>(connection))
        {
            return;
        }

        if (Entities.Has<HcNetAcceptedClientComponent>(connection))
        {
            WarnOfSecondRequest(connection);
            return;
        }

        var callback = OnClientAuthRequest.Required();
        var id = Entities.Read<HcNetIdComponent>(connection).id;
        scoped var reader = new BitReader(Entities.Buffer<HcNetRpcByteData>(rpc).Bytes);
        var writer = new BitWriter(stackalloc byte[HcNetRpcSystem.MaxDataSize]);
        var isAccepted = callback(request, id, ref reader, ref writer);
        // What the callback wrote goes along with a refusal too, but the client number in it is
        // then 0.
        Rpcs.SendRpc(connection, new HcRpcAuthResponse { Accepted = isAccepted, clientNetworkId = isAccepted ? id : 0 }, ref writer);
        if (!isAccepted)
        {
            // The refused client keeps its entity and number until it is disconnected. The mark
            // also makes any further request from it go unanswered.
            Entities.Add(connection, new RefusedClient { secondsLeft = TimeToReadRefusalSecs });
            return;
        }

        // From now on HcNetReceiveSystem lets this client's inputs through.
        Entities.Add<HcNetAcceptedClientComponent>(connection);
        driver.Admit(Entities.Read<HcNetConnectionComponent>(connection).connection);
        Introduce(id, connection);
        OnClientConnected.Required()(id);
    }

    /// <summary>Says so once for each client, or one of them could fill the disk.</summary>
    private void WarnOfSecondRequest(Entity connection)
    {
        ref var client = ref Entities.Write<HcNetAcceptedClientComponent>(connection);
        if (!client.hasAskedAgain)
        {
            client.hasAskedAgain = true;
            EngineLog.Warning("SERVER: Client is requesting authentication after already being accepted.");
        }
    }

    /// <summary>Tells all clients of a new one, and the new one of all players.</summary>
    private void Introduce(int newId, Entity newConnection)
    {
        // The callback behind TellOfPlayer must not register a new player, since adding a key to
        // the dictionary makes this enumeration throw.
        foreach (var id in networkIdToPlayerEntity.Keys)
        {
            if (id == newId)
            {
                continue;
            }

            // With client 1 and bot 2 present, newcomer 3 causes three messages: 1 hears of 3, and
            // 3 hears of 1 and of 2. The bot has no connection to be told over.
            var isLocalPlayer = localPlayers.Contains(id);
            if (!isLocalPlayer)
            {
                TellOfPlayer(GetNetworkEntity(id), newId, isLocalPlayer: false);
            }

            TellOfPlayer(newConnection, id, isLocalPlayer);
        }
    }

    private void TellOfPlayer(Entity connection, int networkId, bool isLocalPlayer)
    {
        var writer = new BitWriter(stackalloc byte[HcNetRpcSystem.MaxDataSize]);
        var callback = OnSerializeClientData.Required();
        callback(networkId, isLocalPlayer, ref writer);
        Rpcs.SendRpc(connection, new HcRpcClientConnected { clientNetworkId = networkId }, ref writer);
    }

    private void SendRefusedAway(Commands commands)
    {
        foreach (var row in refusedConnections)
        {
            ref var refused = ref row.Write<RefusedClient>();
            refused.secondsLeft -= Runtime.Current.Time.RealDeltaTime;
            if (refused.secondsLeft <= 0)
            {
                commands.Add(row.Entity, new HcNetRequestDisconnectComponent { reason = HcNetDisconnectReason.AuthFailed });
            }
        }
    }

    private void SendSilentAway(Commands commands)
    {
        foreach (var row in acceptedConnections)
        {
            ref var client = ref row.Write<HcNetAcceptedClientComponent>();
            var ack = row.Read<HcNetSnapshotAckComponent>();
            // The difference wraps, so it stays right when ticks pass the highest number. Last
            // sent 200 and last read 110 gives 90, which is still in time; 109 gives 91 and counts
            // as behind. A tick that was never sent wraps to a huge difference and counts as
            // behind as well.
            var isBehind = unchecked(ack.ServerLastSentSnapshotTick - ack.ClientLastReceivedSnapshotTick) > MaxTicksBehind;
            // One update in which the client has caught up sets the count back to 0, so only an
            // unbroken silence of over 120 seconds ends the connection.
            client.silentSecs = isBehind ? client.silentSecs + Runtime.Current.Time.RealDeltaTime : 0;
            if (client.silentSecs > MaxSilenceSecs)
            {
                commands.Add(row.Entity, new HcNetRequestDisconnectComponent { reason = HcNetDisconnectReason.LostConnection });
            }
        }
    }

    private void Disconnect(NetDriver driver, Commands commands)
    {
        foreach (var row in disconnectRequests)
        {
            ref var connection = ref row.Write<HcNetConnectionComponent>();
            driver.Disconnect(connection.connection);
            // Cleared right away, because the mark that it is disconnected only follows as a
            // command.
            connection = default;
            commands.Add(row.Entity, new HcNetDisconnectedComponent { reason = row.Read<HcNetRequestDisconnectComponent>().reason });
            // Goes together with adding the mark. Were the request left, the next update would
            // disconnect the same entity again.
            commands.Remove<HcNetRequestDisconnectComponent>(row.Entity);
        }
    }

    private void ForgetDisconnected()
    {
        // Works on a copy, as the loop destroys the very entities that the query finds. What is
        // needed of their components is read before that.
        foreach (var connection in disconnected.CopyEntities())
        {
            var id = Entities.Read<HcNetIdComponent>(connection).id;
            var reason = Entities.Read<HcNetDisconnectedComponent>(connection).reason;
            var wasPlayer = Entities.Has<HcNetAcceptedClientComponent>(connection);
            Entities.Destroy(connection);
            networkIdToPlayerEntity.Remove(id);
            networkIds.GiveBack(id);
            if (wasPlayer)
            {
                // Other clients were only told of those that were accepted, so only their leaving
                // is announced.
                Rpcs.BroadcastRpc(new HcRpcClientDisconnected { clientNetworkId = id });
            }

            // Called for refused clients too, so the number need not have been through
            // OnClientConnected. By now it is free again and TryGetPlayerEntity no longer finds
            // the player.
            OnClientDisconnected.Required()(id, reason);
        }
    }

    /// <summary>Marks a connection whose client may not play and has yet to read so.</summary>
    private struct RefusedClient : IComponent
    {
        public float secondsLeft;
    }
}
