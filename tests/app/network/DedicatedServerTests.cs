using System.Net;
using System.Net.Sockets;
using Orvane.Injection;
using Zell.Clankers.Bots;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Tests.Content;
using Zell.Clankers.Ui;
using Zell.Engine.Devices;
using Zell.Halcyon.Net;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Tests.App;

public sealed class DedicatedServerTests : ContentFixture
{
    private readonly IPEndPoint loopback = new(IPAddress.Loopback, 0);
    private MatchSetup? serverSetup;

    private MatchSetup Client
    {
        get
        {
            var setup = new MatchSetup().Choose("playground", "racer");
            setup.Player.SetPlayerName("Pat");
            setup.Network.DesiredConnectionMode = ConnectionMode.Client;
            setup.Network.DesiredClientEndPoint = loopback;
            return setup;
        }
    }

    [Fact]
    public void AServerThatCantListenEndsWithAnError()
    {
        using var other = new UdpClient(0, AddressFamily.InterNetwork);
        var port = ((IPEndPoint)other.Client.LocalEndPoint!).Port;

        Begin("-startServer", "-serverPort", $"{port}");
        RunUntil(() => Runtime.ExitCode is not null);
        Assert.Equal(1, Runtime.ExitCode);
        Assert.Contains($"The server can't listen on port {port}.", TakeErrors());
    }

    [Theory]
    [InlineData("127.0.0.1", "127.0.0.1:5000")]
    [InlineData("127.0.0.1:7777", "127.0.0.1:7777")]
    [InlineData("localhost", "127.0.0.1:5000")]
    [InlineData("localhost:7777", "127.0.0.1:7777")]
    [InlineData("localhost:many", null)]
    [InlineData("localhost:70000", null)]
    public void AServerIsFoundByWhatPeopleWrite(string text, string? endPoint) =>
        Assert.Equal(endPoint, ServerAddress.Find(text)?.ToString());

    /// <summary>Bots have the other seats, and one of them drives on for somebody who leaves.</summary>
    [Fact]
    public void FriendsMeetUnderTheirNamesInTheirVehicles()
    {
        using var server = StartServer();
        using var pat = Join("Pat", "racer");
        using var kim = Join("Kim", "hauler");
        RunUntil(() => KindOf(pat) is not null && KindOf(kim) is not null && VehiclesOf(kim) == 6);
        var seats = server.ServerSessionState!.Server!;
        var names = seats.GetLocalPlayerNetworkIds().Concat(seats.GetAllNetworkIds()).Select(kim.ClientSessionState!.GetPlayerName).ToList();
        Assert.Equal(6, names.Distinct().Count());
        Assert.Superset(new HashSet<string> { "Pat", "Kim" }, names.ToHashSet());
        Assert.Equal(("Racer", "Hauler"), (KindOf(pat), KindOf(kim)));
        Assert.Equal("medium", server.ServerSession!.GetSessionState<AISessionState>()!.Profile.Name);

        pat.Dispose();
        RunUntil(() => seats.GetLocalPlayerNetworkIds().Length == 5);
        RunUntil(() => VehiclesOf(kim) == 6);

        // Somebody else has a game with other things in it.
        Write("SceneObject", "templates/vehicles/own", "{}", "templates");
        Open();
        using var other = Join("Alex", "racer");
        RunUntil(() => other.WhyServerIsLost is not null);
        Assert.Equal(OtherVersion.Reason, other.WhyServerIsLost);

        LevelHalcyonRunner Join(string name, string vehicle)
        {
            var setup = Client.Choose("playground", vehicle);
            setup.Player.SetPlayerName(name);
            var player = setup.CreateRunner();
            player.Initialize();
            return player;
        }

        static int VehiclesOf(LevelHalcyonRunner player) => player.ClientSession!.EntityManager.Query<VehicleEntity>().Count;

        string? KindOf(LevelHalcyonRunner player) => player is { ClientSession: { } session, LocalPlayer: { } own }
            && session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(session.GetPlayerId(own)) is { IsNull: false } vehicle
            ? serverSetup!.Vehicles.Vehicles[session.EntityManager.Read<VehicleTypeIdentifier>(vehicle).Value / VehicleManager.VehicleLevels].vehicleName
            : null;
    }

    [Fact]
    public void APlayerWhoJoinsSeesAndHearsTheMatchAndDrives()
    {
        ModelFile.Register(Runtime.Content);
        Runtime.Sounds.Load();
        using var server = StartServer();
        server.ServerSession!.GetSessionState<AISessionState>()!.Seed = 1;
        var setup = Client;
        using var client = setup.CreateRunner(MatchPicture.Of(setup));
        client.Initialize();
        RunUntil(() => Runtime.Scenes.FindFirst<VehicleSuspensionVisuals>() is not null);
        var vehicle = Runtime.Scenes.FindFirst<VehicleSuspensionVisuals>()!.Transform;

        var start = vehicle.Position;
        Runtime.Devices.Keyboard.Press(Key.W);
        RunUntil(() => (vehicle.Position - start).Length() > 5);
        Assert.InRange(RenderWorld.Current.MainCamera!.ToPicture(vehicle.Position, 16 / 9f).X, 0.3f, 0.7f);

        // He himself only drives.
        var heard = new HashSet<string>();
        Runtime.Sounds.Mixer!.Started += sound => heard.Add(sound.Name);
        RunUntil(() =>
        {
            Runtime.Sounds.Mix(new float[1600]);
            return heard.IsSupersetOf(["driving.jump", "gadget.bubble-shot", "gadget.bubble-hit", "stun.bubble"]);
        });

        server.Dispose();
        RunUntil(() => client.WhyServerIsLost is not null);
    }

    [Fact]
    public void AMatchIsFollowedByTheNextAndALostServerByItsReason()
    {
        ModelFile.Register(Runtime.Content);
        var server = StartServer();
        Begin("-connect", $"{loopback}");
        RunUntil(IsPlaying);
        var first = Runtime.Scenes.FindFirst<LevelState>();

        server.ServerSession!.EntityManager.Singleton<GamemodeComponent>().state = GamemodeState.Exit;
        RunUntil(() => Runtime.Scenes.FindFirst<UITransitionView>()!.IsTransitionActive());
        server.Dispose();
        Runtime.RunFrame(0);
        server = StartServer();
        RunUntil(() => IsPlaying() && Runtime.Scenes.FindFirst<LevelState>() != first);
        Assert.Null(Runtime.ExitCode);

        server.Dispose();
        RunUntil(() => Runtime.Scenes.FindFirst<UITransitionView>()!.messageText!.Text.StartsWith("The server has ended the match", StringComparison.Ordinal));
        Assert.Null(Runtime.ExitCode);
        RunUntil(() =>
        {
            Runtime.Devices.Keyboard.Press(Key.Return);
            Runtime.Devices.Keyboard.Release(Key.Return);
            return Runtime.ExitCode is not null;
        });
        Assert.Equal(1, Runtime.ExitCode);

        static bool IsPlaying() => ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Resolve<BasicGameStateNotifier>().CurrentState
            == BasicGameStateNotifier.GameStates.InGame && Engine.Runtime.Current.Scenes.FindFirst<GamePlayerBehaviour>() is not null;
    }

    [Fact]
    public void AServerAmongFriendsIsOpenToOtherMachinesAndPlaysOneMatchAfterTheOther()
    {
        Begin("-startServer", "-serverPort", "0", "-level", "playground");
        RunUntil(IsServing);
        var first = Find<LevelHalcyonRunner>();
        var address = Find<MultiplayerContext>().DesiredServerEndPoint;
        Assert.Equal(IPAddress.Any, address.Address);
        first.ServerSession!.EntityManager.Singleton<GamemodeComponent>().state = GamemodeState.Exit;
        RunUntil(() => IsServing() && Find<LevelHalcyonRunner>() != first);
        Assert.Equal(address, Find<MultiplayerContext>().DesiredServerEndPoint);

        // However long nobody comes.
        for (var step = 0; step < 200; step++)
        {
            Runtime.RunFrame(0.1f);
        }

        Assert.Null(Runtime.ExitCode);

        static bool IsServing() => ContextRoot.ContainersData.Any(data => Equals(data.Container.Identifier, ContextId.GamePlay))
            && Find<LevelHalcyonRunner>().ServerSession?.GetSessionState<GamemodeSimulationState>() is { CurrentGamemodeState: not GamemodeState.None };

        static T Find<T>() => ContextRoot.GetContainerByIdentifier(ContextId.GamePlay).Resolve<T>();
    }

    private void Begin(params string[] arguments)
    {
        ProgramStart.Begin(Runtime, arguments);
        Runtime.RunFrame(0);
    }

    /// <summary>On a free port at first, and on the same one again later.</summary>
    private LevelHalcyonRunner StartServer()
    {
        if (serverSetup is null)
        {
            serverSetup = new MatchSetup().Choose("playground");
            serverSetup.Network.DesiredConnectionMode = ConnectionMode.Server;
            serverSetup.Network.DesiredServerEndPoint = new IPEndPoint(IPAddress.Loopback, 0);
        }

        var server = serverSetup.CreateRunner();
        server.Initialize();
        RunUntil(() => server.ServerSession!.SimulationWorld.Find<HcNetDriverSystem>()?.Driver is not null);
        loopback.Port = server.ServerSession!.SimulationWorld.System<HcNetDriverSystem>().Driver!.LocalPort;
        return server;
    }

    private void RunUntil(Func<bool> isDone)
    {
        for (var frame = 0; frame < 900 && !isDone(); frame++)
        {
            Runtime.RunFrame(1 / 60f);
        }

        Assert.True(isDone());
    }
}
