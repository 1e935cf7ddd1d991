using System.Net;
using Zell.Clankers.Codecs;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench.Network;

/// <summary>A server and its clients with scripted drivers, on a line that delays, shuffles and loses messages.</summary>
internal sealed class NetworkWorld : IDisposable
{
    private const string Archetype = "Driver";

    private readonly MatchSetup setup;

    /// <param name="level">What is played.</param>
    /// <param name="players">How many clients this world has itself.</param>
    /// <param name="delayMs">How long a message travels.</param>
    public NetworkWorld(string level = "coin-haul", int players = 6, int delayMs = 60)
    {
        setup = new MatchSetup();
        Server = new NetworkPeer("Server", Archetype);
        Server.Session.AddSessionState(new MultiplayerServerSessionState(
            new MultiplayerServerSessionState.Configuration
            {
                DriverConfiguration = new HcNetDriverConfiguration
                {
                    UseSimulator = true,
                    SimulatorPacketDelayMs = delayMs,
                    SimulatorPacketJitterMs = 10,
                    SimulatorPacketDropPercentage = 5,
                },
                Serializer = new ClankersNetworkSerializer(),
                ServerPlayerArchetypeKey = Archetype,
            },
            new IPEndPoint(IPAddress.Loopback, 0)));
        setup.Choose(level).AddSimulationStatesTo(Server.Session);
        Server.Session.QueueWorldModifier((_, context) => context.GetSystemNoRefCount<CoinSpawnSystem>()?.Seed(1));
        while (Server.Session.SimulationWorld.Find<HcNetDriverSystem>()?.Driver is null)
        {
            Step();
        }

        Clients = [.. Enumerable.Range(0, players).Select(number => Join(setup, Port, number))];
    }

    public Runtime Runtime { get; } = new();

    public NetworkPeer Server { get; }

    public IReadOnlyList<NetworkPeer> Clients { get; } = [];

    public int Port => Server.Session.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort;

    public GamemodeState State => Server.Session.GetSessionState<GamemodeSimulationState>()!.CurrentGamemodeState;

    public void Step() => Runtime.RunFrame(Runtime.Time.FixedDeltaTime);

    public void Dispose()
    {
        foreach (var client in Clients)
        {
            client.Session.Dispose();
        }

        Server.Session.Dispose();
        Runtime.Dispose();
    }

    /// <summary>Lets somebody join who has nothing to do with this world but its port.</summary>
    public static NetworkPeer Join(MatchSetup setup, int port, int number)
    {
        var peer = new NetworkPeer($"Client {number}", Archetype);
        var types = setup.Vehicles.GetAllVehicleIdsForLevel(0);
        var handshake = new MutliplayerHandshakeRequestData { desiredStartingVehicleId = types[number % types.Count] };
        handshake.SetDesiredName($"Driver {number}");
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
