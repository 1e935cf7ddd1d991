using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Presentation;
using Zell.Clankers.Ui;
using Zell.Engine.Canvas;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Ui;

/// <summary>What the display of the coin match tells the player in front of the screen.</summary>
public sealed class MatchDisplayTests : MatchDisplayFixture
{
    [Theory]
    [InlineData(125, "2:05")]
    [InlineData(59.6f, "1:00")]
    [InlineData(0.4f, "0:00")]
    public void TheClockCountsWholeSeconds(float timer, string shown)
    {
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = timer });
        Assert.Equal(shown, Text("Top/Clock/Time"));
        Assert.Equal("Coin Haul", Text("Top/Title"));
    }

    [Theory]
    [InlineData(Team.TeamA, "3 : 5", GamemodeResult.TeamAWin, "Victory")]
    [InlineData(Team.TeamB, "5 : 3", GamemodeResult.TeamAWin, "Defeat")]
    [InlineData(Team.TeamB, "5 : 3", GamemodeResult.TeamBWin, "Victory")]
    [InlineData(Team.TeamB, "5 : 3", GamemodeResult.Draw, "Draw")]
    public void EverybodySeesHisOwnSideFirst(Team team, string score, GamemodeResult result, string outcome)
    {
        var heard = new List<string>();
        Runtime.Sounds.Load();
        RunFrame();
        Runtime.Sounds.Mixer!.Started += sound => heard.Add(sound.Name);
        Session.EntityManager.Write<TeamComponent>(seat).Value = team;
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 9 });
        Assert.Equal(score, $"{Text("Top/Own/Score")} : {Text("Top/Other/Score")}");

        Play(new GamemodeComponent { state = GamemodeState.Outro, result = result });
        Runtime.Sounds.Mix(new float[960]);
        Assert.Contains($"match.{outcome.ToLowerInvariant()}", heard);
        Assert.Equal([outcome], Find("Middle").Transform.Children.Where(child => child.Owner.IsActive).Select(child => child.Owner.Name));
    }

    /// <summary>A winner may stand right before the camera of who has lost.</summary>
    [Theory]
    [InlineData(Team.TeamA, GamemodeResult.TeamAWin, true)]
    [InlineData(Team.TeamB, GamemodeResult.TeamAWin, false)]
    [InlineData(Team.TeamA, GamemodeResult.Draw, false)]
    public void OnlyWhoHasWonSeesConfetti(Team team, GamemodeResult result, bool isSeen)
    {
        Session.EntityManager.Write<TeamComponent>(seat).Value = team;
        var winner = AddVehicle(2, Vector3.Zero);
        Session.EntityManager.Add(winner, new TeamComponent { Value = Team.TeamA });
        Session.EntityManager.Add(winner, new HcEntitySceneObjectComponent(new SceneObject("Vehicle")));
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 9 });
        RenderWorld.Current.Effects.Draw(new SpriteBatch());
        Play(new GamemodeComponent { state = GamemodeState.Outro, result = result });
        var seen = new SpriteBatch();
        RenderWorld.Current.Effects.Draw(seen);
        Assert.Equal(isSeen, seen.Count > 0);
    }

    [Theory]
    [InlineData(GamemodeState.Playing, true)]
    [InlineData(GamemodeState.Outro, false)]
    [InlineData(GamemodeState.Exit, false)]
    public void NobodyIsOfferedAGadgetOnceTheMatchIsOver(GamemodeState state, bool isOffered)
    {
        Play(new GamemodeComponent { state = state, result = GamemodeResult.Draw });
        Assert.Equal(isOffered, Shown.Single(root => root.Name == "Observer").GetInChildren<UIPlayerGadget>()!.root.IsActive);
    }

    [Fact]
    public void WhoIsBrokenAtTheEndDoesNotLookAtAnEmptyPlace()
    {
        var vehicle = new SceneObject("Vehicle").Add<VehicleVisibility>();
        var entity = Session.EntityManager.Create();
        Session.EntityManager.Add<VehicleEntity>(entity);
        Session.EntityManager.Add(entity, Session.EntityManager.Read<HcOwnedByPlayer>(seat));
        Session.EntityManager.Add(entity, new HcEntitySceneObjectComponent(vehicle.Owner));
        var shots = Runtime.Content.Instantiate("objects/cinematics/coin-haul").Now().GetRequired<GamemodeCinematicsBehaviour>();
        shots.Init(Session);
        RunFrame();
        shots.EnterState(GamemodeState.Outro);
        Assert.Equal((true, false), Shot());

        vehicle.SetVisibility(false);
        RunFrame();
        Assert.Equal((false, true), Shot());

        vehicle.SetVisibility(true);
        RunFrame();
        shots.EnterState(GamemodeState.Exit);
        Assert.Equal((true, false), Shot());

        (bool IsOfVehicle, bool IsOfLevel) Shot() => (IsLive(shots.outroShot!), IsLive(shots.countdownFallbackShot!));

        static bool IsLive(SceneObject shot) => shot.GetRequired<VirtualCamera>().Priority > 0;
    }

    [Fact]
    public void DeliveredCoinsAreCountedOneByOneButAtOnceWhenTheMatchIsOver()
    {
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 9 });
        Deliver(3);
        var seen = new List<string>();
        for (var frame = 0; frame < 60; frame++)
        {
            Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 9 }, frames: 1);
            seen.Add(Text("Top/Own/Score"));
        }

        Assert.Equal(["3", "4", "5", "6"], seen.Prepend("3").Distinct());
        Assert.Equal("8", Text("Top/Other/Score"));

        Deliver(9);
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 9 }, frames: 1);
        Play(new GamemodeComponent { state = GamemodeState.Outro }, frames: 1);
        Assert.Equal("15 : 17", $"{Text("Top/Own/Score")} : {Text("Top/Other/Score")}");

        void Deliver(int coins)
        {
            foreach (var zone in Session.EntityManager.Query<CoinDropZoneEntity, ScoreComponent>())
            {
                zone.Write<ScoreComponent>().Value += coins;
            }
        }
    }

    [Fact]
    public void WhoComesBackWhenTheMatchIsOverSeesItsScore()
    {
        Play(new GamemodeComponent { state = GamemodeState.Outro, result = GamemodeResult.TeamBWin });
        Assert.Equal("3 : 5", $"{Text("Top/Own/Score")} : {Text("Top/Other/Score")}");
    }

    /// <summary>Nobody tells him that the match has begun.</summary>
    [Fact]
    public void WhoJoinsLateSeesHisHealth()
    {
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 60 });
        var late = Session.CreatePlayer();
        late.AddObserverState(Session, new GameObserverState(new("objects/match/observer"), 0));
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 60 });
        Assert.True(Shown.Last(root => root.Name == "Observer").GetInChildren<UIPlayerHealth>()!.healthStatusBackgroundImage.Owner.IsActive);
    }

    [Fact]
    public void TheCountdownEndsWithGo()
    {
        Play(new GamemodeComponent { state = GamemodeState.Countdown, timer = 1.5f });
        Assert.True(Find("Middle/1").IsActiveInScene);

        Play(new GamemodeComponent { state = GamemodeState.Countdown, timer = 0.9f });
        Assert.True(Find("Middle/0/1").IsActiveInScene);
        Assert.False(Find("Middle/1").IsActiveInScene);

        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 60 }, frames: 4);
        Assert.True(Find("Middle/0/Go").IsActiveInScene);
        RunFrame(1);
        Assert.False(Find("Middle/0/Go").IsActiveInScene || Find("Middle/0/1").IsActiveInScene);
    }

    [Fact]
    public void NoNumberStaysWhenASlowFrameLeavesOutTheLastOne()
    {
        Play(new GamemodeComponent { state = GamemodeState.Countdown, timer = 1.5f });
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 60 });
        Assert.False(Find("Middle/1").IsActiveInScene);
    }

    /// <summary>A server whose seats bots have taken gives the next player a number beyond them.</summary>
    [Fact]
    public void NamesStandAboveTheVehiclesThatCanBeSeen()
    {
        Session.AddSessionState(new PlayerNameProviderState(new Names()));
        Session.EntityManager.Write<TeamComponent>(seat).Value = Team.TeamB;
        AddSeat(2, Team.TeamB);
        AddSeat(9, Team.TeamA);
        var own = AddVehicle(1, new Vector3(0, 0, 10));
        AddVehicle(2, new Vector3(-3, 0, 20));
        var rival = AddVehicle(9, new Vector3(3, 0, 12));
        AddVehicle(4, new Vector3(0, 0, -10));
        AddVehicle(5, new Vector3(0, 0, 30), damage: 100);
        Play(new GamemodeComponent { state = GamemodeState.Playing });
        var watcher = Shown.Single(root => root.Name == "Observer").Transform;
        watcher.Find("Overview")!.Owner.SetActive(false);
        watcher.Find("Camera")!.SetPose(Vector3.Zero, Quaternion.Identity);
        Play(new GamemodeComponent { state = GamemodeState.Playing });
        Assert.Equal(["Player 2: Round", "Player 9: Pointed"], Tags());

        Session.EntityManager.Write<Translation>(rival).Value = new Vector3(3, 0, 25);
        Play(new GamemodeComponent { state = GamemodeState.Outro });
        Assert.Equal(["Player 9: Pointed", "Player 2: Round", "Player 1: Round"], Tags());
        var tag = Shown.Single(root => root.Name == "Observer").Transform.Find("Marks/Names")!.Children.Last(tag => tag.Owner.IsActive);
        Assert.Equal(640, tag.Position.X, 0.5f);
        Assert.InRange(tag.Position.Y, 400, 720);

        Session.EntityManager.Destroy(own);
        Shown.Single(root => root.Name == "Observer").GetRequired<GameObserverBehaviour>().Observer!.GetObserverState<GameObserverState>()!.ShowPlayerNames = false;
        Play(new GamemodeComponent { state = GamemodeState.Outro });
        Assert.Empty(Tags());
    }

    [Fact]
    public void LettersOfNamesNeverMix()
    {
        Session.AddSessionState(new PlayerNameProviderState(new Names()));
        AddVehicle(2, new Vector3(0, 0, 13));
        var near = AddVehicle(3, new Vector3(-5, 0, 12));
        Play(new GamemodeComponent { state = GamemodeState.Playing });
        var watcher = Shown.Single(root => root.Name == "Observer").Transform;
        watcher.Find("Overview")!.Owner.SetActive(false);
        watcher.Find("Camera")!.SetPose(new Vector3(0, 4, 0), Quaternion.Identity);
        Play(new GamemodeComponent { state = GamemodeState.Playing });
        using var inspector = new ScreenInspector();
        Session.EntityManager.Write<Translation>(near).Value = new Vector3(0, 0, 12);
        var hasPassed = false;
        for (var frame = 0; frame < 100; frame++)
        {
            // Names are as wide as they were painted.
            inspector.Inspect(Runtime);
            RunFrame(0.01f);
            var (behind, before) = watcher.Owner.GetAllInChildren<UIPlayerName>() is [var farther, var nearer] ? (farther, nearer) : default;
            var apart = Vector3.Abs(behind.Transform.Position - before.Transform.Position);
            var isBehind = apart.X < behind.Width * 0.8f && apart.Y < 20;
            hasPassed |= isBehind;
            Assert.Equal((isBehind ? 0 : behind.group.Alpha, 1), (behind.group.Alpha, before.group.Alpha));
            Assert.True(frame < 99 || (behind.group.Alpha == 1 && apart.Y > 30));
        }

        Assert.True(hasPassed);
    }

    /// <summary>A player is known by a number of his own, which is not that of his seat.</summary>
    [Theory]
    [InlineData(701, "Broken by Number 701")]
    [InlineData(0, "Broken by accident")]
    public void WhoIsBrokenReadsByWhom(long by, string expected)
    {
        Session.AddSessionState(new PlayerNameProviderState(new Names()));
        Play(new GamemodeComponent { state = GamemodeState.Playing, timer = 9 });
        var observer = Shown.Single(root => root.Name == "Observer");
        observer.GetInChildren<UIPlayerDataProvider>()!.HealthEventDispatcher.ProcessNextHealthState(
            new HealthComponent { MaxHealth = 100, DamageAccumulated = 100, DamageSourcePlayerUniqueId = by });
        Assert.Equal(expected, observer.GetInChildren<UIPlayerRespawnTimer>()!.brokenByLabelText.Text);
    }

    [Fact]
    public void TheMatchStaysInThePictureWithoutItsPlayerUntilItEnds()
    {
        Play(new GamemodeComponent { state = GamemodeState.Outro });
        var place = RenderWorld.Current.MainCamera!.Transform.Position;
        Session.DestroyAllPlayers();
        Play(new GamemodeComponent { state = GamemodeState.Outro });
        Assert.Equal(place, RenderWorld.Current.MainCamera?.Transform.Position);

        Session.Dispose();
        Runtime.RunFrame(0);
        Assert.Null(RenderWorld.Current.MainCamera);
    }

    /// <summary>From the hindmost to the foremost.</summary>
    private IEnumerable<string> Tags() => Shown.Single(root => root.Name == "Observer").GetAllInChildren<UIPlayerName>().Select(tag =>
        $"{tag.playerNameText.Text}: {tag.Owner.GetInChildren<NameTagSurface>()!.Owner.Name}");

    private void AddSeat(int player, Team team)
    {
        var other = Session.EntityManager.Create();
        Session.EntityManager.Add<ClankersPlayerComponent>(other);
        Session.EntityManager.Add(other, new HcOwnedByPlayer { playerId = player });
        Session.EntityManager.Add(other, new TeamComponent { Value = team });
    }

    private Entity AddVehicle(int player, Vector3 at, float damage = 0)
    {
        var vehicle = Session.EntityManager.Create();
        Session.EntityManager.Add<VehicleEntity>(vehicle);
        Session.EntityManager.Add(vehicle, new HcOwnedByPlayer { playerId = player });
        Session.EntityManager.Add(vehicle, new HealthComponent { MaxHealth = 100, DamageAccumulated = damage });
        Session.EntityManager.Add(vehicle, new Translation { Value = at });
        Session.EntityManager.Add<InterpolatedTranslation>(vehicle);
        return vehicle;
    }

    private SceneObject Find(string path) => Shown.Single(root => root.Name == "Coin display").Transform.Find(path)!.Owner;

    private string Text(string path) => Find(path).GetRequired<Label>().Text;

    private sealed class Names : IPlayerNameProvider
    {
        public string GetPlayerName(int playerIndex) => $"Player {playerIndex}";

        public string GetPlayerNameFromUniqueId(long playerUniqueId) => $"Number {playerUniqueId}";
    }
}
