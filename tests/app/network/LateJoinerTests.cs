using System.Net;
using System.Numerics;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Net;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Tests.App;

/// <summary>Who comes, or comes back, while others play, takes nothing for new that was there before him.</summary>
public sealed class LateJoinerTests : ContentFixture
{
    private readonly List<string> heard = [];
    private readonly Shine shine = new();
    private readonly MatchNotes notes = new();
    private IPEndPoint address = null!;
    private LevelHalcyonRunner? server;

    private EntityManager Match => server!.ServerSession!.EntityManager;

    public override void Dispose()
    {
        server?.Dispose();
        base.Dispose();
    }

    [Theory]
    [InlineData(ConnectionMode.Server, ConnectionMode.Client)]
    [InlineData(ConnectionMode.MultiplayServer, ConnectionMode.MultiplayClient)]
    public void ALateJoinerNoticesWhatHappensFromThenOn(ConnectionMode serverMode, ConnectionMode clientMode)
    {
        StartServer(serverMode);
        using var first = Join(clientMode);
        RunUntil(() => Match.Query<VehicleEntity>().Count == 6);
        Match.Singleton<GamemodeComponent>() = new() { state = GamemodeState.Playing, timer = 9 };
        Deliver();

        using var late = Watch(clientMode);
        Run(frames: 10);
        Assert.Empty(heard.Intersect(["match.go", "match.tick", "coin.other-delivered"]));
        Assert.Single(shine.Places);   // his own vehicle has just come

        Deliver();
        using var third = Join(clientMode);
        RunUntil(() => shine.Places.Count == 2 && heard.Contains("coin.other-delivered") && heard.Contains("match.tick"));
        Assert.All(EndMatch(), player => Assert.Null(player.Coins));
    }

    [Fact]
    public void WhoIsThereFromTheStartNoticesAll()
    {
        StartServer(ConnectionMode.Server);
        using var player = Watch(ConnectionMode.Client);
        Match.Singleton<GamemodeComponent>() = new() { state = GamemodeState.Playing, timer = 9 };
        RunUntil(() => heard.Contains("match.go"));
        Assert.Empty(shine.Places);
        Deliver();
        RunUntil(() => heard.Contains("coin.other-delivered"));
        Assert.All(EndMatch(), player => Assert.NotNull(player.Coins));
    }

    private void StartServer(ConnectionMode mode)
    {
        ModelFile.Register(Runtime.Content);
        Runtime.Sounds.Load();
        var setup = new MatchSetup().Choose("coin-haul");
        (setup.Network.DesiredConnectionMode, setup.Network.DesiredServerEndPoint) = (mode, new IPEndPoint(IPAddress.Loopback, 0));
        server = setup.CreateRunner();
        server.Initialize();
        RunUntil(() => server.ServerSession!.SimulationWorld.Find<HcNetDriverSystem>()?.Driver is not null);
        address = setup.Network.DesiredServerEndPoint;
        Runtime.Sounds.Mixer!.Started += sound => heard.Add(sound.Name);
        foreach (var vehicle in setup.Vehicles.Vehicles)
        {
            Runtime.Content.Load<SceneObject>($"objects/vehicles/{vehicle.Name}").Now().GetInChildren<HealthVisuals>()!.comeback = shine;
        }
    }

    private LevelHalcyonRunner Join(ConnectionMode mode, bool isSeen = false)
    {
        var setup = new MatchSetup().Choose("coin-haul", "racer");
        (setup.Network.DesiredConnectionMode, setup.Network.DesiredClientEndPoint) = (mode, address);
        var player = setup.CreateRunner(isSeen ? new MatchPicture(setup.Levels, setup.Vehicles, setup.Pilots, notes) : null);
        player.Initialize();
        return player;
    }

    /// <summary>Joins with eyes and ears, until all vehicles are seen. However long that takes, the clock stands still.</summary>
    private LevelHalcyonRunner Watch(ConnectionMode mode)
    {
        var player = Join(mode, isSeen: true);
        RunUntil(() =>
        {
            Match.Singleton<GamemodeComponent>().timer = 9.4f;
            return player.ClientSession!.EntityManager.Query<VehicleEntity, HcEntitySceneObjectComponent>().Count == 6;
        });
        return player;
    }

    private void Deliver()
    {
        foreach (var zone in Match.Query<CoinDropZoneEntity, ScoreComponent>())
        {
            zone.Write<ScoreComponent>().Value += 3;
        }
    }

    private IEnumerable<PlayerNotes> EndMatch()
    {
        Match.Singleton<GamemodeComponent>() = new() { state = GamemodeState.Outro, timer = 9, result = GamemodeResult.Draw };
        RunUntil(() => notes.Result == GamemodeResult.Draw);
        return notes.Teams.SelectMany(team => team.Players);
    }

    private void RunUntil(Func<bool> isDone)
    {
        for (var frame = 0; frame < 900 && !isDone(); frame++)
        {
            Run(frames: 1);
        }

        Assert.True(isDone(), string.Join(", ", heard));
    }

    private void Run(int frames)
    {
        for (var frame = 0; frame < frames; frame++)
        {
            Runtime.RunFrame(1 / 60f);
            _ = RenderWorld.Current.Sprites;
            Runtime.Sounds.Mix(new float[1600]);
        }
    }

    /// <summary>Notes where a vehicle comes back.</summary>
    private sealed class Shine : Effect
    {
        public HashSet<Vector3> Places { get; } = [];

        public override float Life => 1;

        public override void Draw(SpriteBatch sprites, in EffectMoment moment) => Places.Add(moment.Place);
    }
}
