using System.Net;
using Zell.Clankers.Codecs;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench.Network;

/// <summary>A server and six clients with scripted drivers, on a line that delays, shuffles and loses messages.</summary>
internal sealed class NetworkWorld : IDisposable
{
    private const string Level = "coin-haul";
    private const string Archetype = "Driver";
    private const int Players = 6;

    private readonly Runtime runtime = new();
    private readonly MatchSetup setup = new();

    public NetworkWorld()
    {
        Server = new NetworkPeer("Server", Archetype);
        Server.Session.AddSessionState(new MultiplayerServerSessionState(
            new MultiplayerServerSessionState.Configuration
            {
                DriverConfiguration = new HcNetDriverConfiguration
                {
                    UseSimulator = true,
                    SimulatorPacketDelayMs = 60,
                    SimulatorPacketJitterMs = 10,
                    SimulatorPacketDropPercentage = 5,
                },
                Serializer = new ClankersNetworkSerializer(),
                ServerPlayerArchetypeKey = Archetype,
            },
            new IPEndPoint(IPAddress.Loopback, 0)));
        setup.Choose(Level).AddSimulationStatesTo(Server.Session);
        Server.Session.QueueWorldModifier((_, context) => context.GetSystemNoRefCount<CoinSpawnSystem>()?.Seed(1));
        while (Server.Session.SimulationWorld.Find<HcNetDriverSystem>()?.Driver is null)
        {
            Step();
        }

        Clients = [.. Enumerable.Range(0, Players).Select(Join)];
    }

    public NetworkPeer Server { get; }

    public IReadOnlyList<NetworkPeer> Clients { get; } = [];

    public GamemodeState State => Server.Session.GetSessionState<GamemodeSimulationState>()!.CurrentGamemodeState;

    public void Step() => runtime.RunFrame(runtime.Time.FixedDeltaTime);

    public void Dispose()
    {
        foreach (var client in Clients)
        {
            client.Session.Dispose();
        }

        Server.Session.Dispose();
        runtime.Dispose();
    }

    private NetworkPeer Join(int number)
    {
        var peer = new NetworkPeer($"Client {number}", Archetype);
        var types = setup.Vehicles.GetAllVehicleIdsForLevel(0);
        var handshake = new MutliplayerHandshakeRequestData { desiredStartingVehicleId = types[number % types.Count] };
        handshake.SetDesiredName($"Driver {number}");
        var port = Server.Session.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort;
        var client = new MultiplayerClientSessionState(
            new MultiplayerClientSessionState.Configuration
            {
                DriverConfiguration = new HcNetDriverConfiguration(),
                Deserializer = new ClankersNetworkDeserializer(),
                LocalPlayerArchetypeKey = Archetype,
                RemotePlayerArchetypeKey = Archetype,
                HandshakeRequestData = handshake,
            },
            new IPEndPoint(IPAddress.Loopback, port));
        client.LocalClientConnected += (_, _) =>
        {
            setup.AddSimulationStatesTo(peer.Session);
            setup.AddBotsTo(peer.Session);
        };
        client.LocalClientPlayerCreated += (_, player) => player.AddPlayerState(peer.Session, setup.CreateBot());
        peer.Session.AddSessionState(client);
        return peer;
    }
}
