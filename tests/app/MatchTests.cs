using System.Numerics;
using Zell.Clankers.Bots;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Content;
using Zell.Clankers.Ui;
using Zell.Debugging;
using Zell.Engine.Devices;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.App;

/// <summary>A whole match with the game's own content, driven with keys.</summary>
public sealed class MatchTests : ContentFixture
{
    private const float Frame = 1 / 60f;

    [Fact]
    public void APlayerDrivesAndSeesIt()
    {
        using var runner = Start(vehicle: "racer");
        Run(2);
        var vehicle = VehicleOf(runner);
        var start = vehicle.Transform.Position;
        Assert.NotNull(vehicle.GetInChildren<PilotController>());
        foreach (var wheel in vehicle.Get<VehicleSuspensionVisuals>()!.wheelsData)
        {
            Assert.Equal(0, wheel.suspensionTransform.Position.Y - wheel.radius, 0.03f);
        }

        Runtime.Devices.Keyboard.Press(Key.W);
        Run(1.5f);
        Assert.True(Vector3.Distance(start, vehicle.Transform.Position) > 8);
        var inPicture = RenderWorld.Current.MainCamera!.ToPicture(vehicle.Transform.Position, 16 / 9f);
        Assert.InRange(inPicture.X, 0.3f, 0.7f);
        Assert.InRange(inPicture.Y, 0.15f, 0.6f);
    }

    [Fact]
    public void APlayerTakesAnotherVehicleAndTheCameraGoesAlong()
    {
        using var runner = Start(vehicle: "racer");
        Run(1);
        var player = Runtime.Scenes.FindFirst<GamePlayerBehaviour>()!;
        player.RequestVehicleAndLevelChange("bicycle", 0);
        player.RequestVehicleAndLevelChange("Scout", 0);
        Runtime.Devices.Keyboard.Press(Key.W);
        Run(1.5f);

        Assert.Equal("Scout", VehicleOf(runner).Name.Split(' ')[0]);
        Assert.Same(VehicleOf(runner), player.TargetEntity.sceneObject);
        Assert.Equal(11, VehicleOf(runner).GetInChildren<VehicleCameraSystem>()!.CurrentVirtualCamera!.Priority);
        Assert.InRange(RenderWorld.Current.MainCamera!.ToPicture(VehicleOf(runner).Transform.Position, 16 / 9f).X, 0.4f, 0.6f);
    }

    [Fact]
    public void DigitsSwitchCamerasOnlyForDevelopers()
    {
        using var runner = Start(vehicle: "racer");
        Run(1);
        var cameras = VehicleOf(runner).GetInChildren<VehicleCameraSystem>()!;
        var usual = cameras.CurrentCameraSettings;
        PressDigit();
        Assert.Equal(usual, cameras.CurrentCameraSettings);

        DebugMembers.Current.WereShown = true;
        PressDigit();
        Assert.Equal(CameraSettingsId.Debug, cameras.CurrentCameraSettings);

        void PressDigit()
        {
            Runtime.Devices.Keyboard.Press(Key.Digit2);
            Run(0.1f);
            Runtime.Devices.Keyboard.Release(Key.Digit2);
        }
    }

    [Fact]
    public void WhatTheGadgetWouldHitIsMarkedOnceItIsInFront()
    {
        using var runner = Start(drivers: 1);
        Run(1);
        var entities = runner.ClientSession!.EntityManager;
        var own = VehicleOf(runner).Transform;
        Entity rival = default;
        foreach (var vehicle in entities.Query<VehicleEntity, HcEntitySceneObjectComponent>())
        {
            rival = vehicle.Read<HcEntitySceneObjectComponent>().sceneObject == own.Owner ? rival : vehicle.Entity;
        }

        var marks = Runtime.Scenes.FindFirst<UIPlayerGadgetTargetIndicator>()!.Transform;
        Stand(-8);
        Assert.DoesNotContain(marks.Children, mark => mark.Owner.IsActive);

        Stand(8);
        var marked = Assert.Single(marks.Children, mark => mark.Owner.IsActive).Position;
        var seen = RenderWorld.Current.MainCamera!.ToPicture(entities.Read<InterpolatedTranslation>(rival).interpolated, 16 / 9f);
        Assert.Equal(seen.X * 1280, marked.X, 1f);
        Assert.Equal(seen.Y * 720, marked.Y, 1f);

        entities.Singleton<GamemodeComponent>() = new GamemodeComponent { state = GamemodeState.Outro, timer = 5 };
        Stand(8);
        Assert.DoesNotContain(marks.Children, mark => mark.Owner.IsActive);

        void Stand(float ahead)
        {
            for (var frame = 0; frame < 20; frame++)
            {
                entities.Write<Translation>(rival).Value = own.Position + (own.Forward * ahead);
                Run(Frame);
            }
        }
    }

    /// <summary>Over a network a player's own number is not that of his seat.</summary>
    [Fact]
    public void APlayerHearsThatHeHitSomebodyAndSeesWhoBrokeHim()
    {
        Runtime.Sounds.Load();
        using var runner = Start(drivers: 1);
        var session = runner.ClientSession!;
        Run(1);
        foreach (var player in session.EntityManager.Query<HcSimulationPlayer, PlayerConfigComponent>())
        {
            player.Write<PlayerConfigComponent>().uniquePlayerId = 100 + player.Read<HcSimulationPlayer>().id;
        }

        var heard = new List<string>();
        Runtime.Sounds.Mixer!.Started += sound => heard.Add(sound.Name);
        var (own, rival) = (session.GetPlayerId(runner.LocalPlayer!), 3 - session.GetPlayerId(runner.LocalPlayer!));
        Hurt(rival, 10, by: own);
        Runtime.Sounds.Mix(new float[960]);
        Assert.Contains("gadget.scored", heard);

        Hurt(own, 1000, by: rival);
        var winner = Runtime.Scenes.FindFirst<DeathCameraSequenceBehaviour>()!.killerVehicleFollowCameras[0].Follow;
        Assert.Same(session.EntityManager.Read<HcEntitySceneObjectComponent>(Find(rival)).sceneObject!.Transform, winner);

        Entity Find(int player) => session.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(player);

        void Hurt(int player, float damage, int by)
        {
            HealthComponentUtils.ApplyDamage(ref session.EntityManager.Write<HealthComponent>(Find(player)), new DamageData { DamageValue = damage }, 100 + by);
            Run(0.1f);
        }
    }

    [Fact]
    public void AnEndedMatchLeavesNothingBehind()
    {
        var scenes = Runtime.Scenes.Loaded.Count;
        var runner = Start();
        Run(2);
        Assert.NotEmpty(RenderWorld.Current.Meshes);
        var session = runner.ClientSession!;

        runner.Dispose();
        Run(2 * Frame);
        Assert.True(session.IsDisposed);
        Assert.Equal(scenes, Runtime.Scenes.Loaded.Count);
        Assert.Empty(Runtime.Scenes.Loaded.SelectMany(scene => scene.Roots));
        Assert.Empty(RenderWorld.Current.Meshes);
        Assert.Empty(RenderWorld.Current.Cameras);
    }

    [Fact]
    public void WhoPlaysAloneWaitsForNobody()
    {
        using var runner = Start("coin-haul", drivers: 5);
        Run(0.5f);
        var entities = runner.ClientSession!.EntityManager;
        Assert.Equal(GamemodeState.Intro, entities.Singleton<GamemodeComponent>().state);
        Assert.Equal("Player", runner.ClientSession.GetSessionState<PlayerNameProviderState>()!.GetPlayerName(1));

        // Nor does the match go slower where pictures come late.
        var tick = runner.ClientSession.GetTimeComponent().simulationTick;
        Runtime.RunFrame(0.1f);
        Assert.Equal(tick + 3, runner.ClientSession.GetTimeComponent().simulationTick);
        var teams = new List<TeamComponent.Team>();
        foreach (var vehicle in entities.Query<VehicleEntity, TeamComponent>())
        {
            teams.Add(vehicle.Read<TeamComponent>().Value);
        }

        Assert.Equal([3, 3], teams.CountBy(team => team).Select(team => team.Value));
    }

    [Fact]
    public void EverybodySeesWhichZoneIsHisOwn()
    {
        using var runner = Start("coin-haul", drivers: 1);
        Run(0.5f);
        var zones = Zones();
        Assert.Equal(["Other", "Own"], zones.Order());
        foreach (var seat in runner.ClientSession!.EntityManager.Query<ClankersPlayerComponent, TeamComponent>())
        {
            seat.Write<TeamComponent>().Value = TeamComponent.Team.TeamB;
        }

        Run(0.1f);
        Assert.Equal(zones.Reverse(), Zones());

        // He leaves, and the curtain closes over it.
        var vehicles = Runtime.Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllInChildren<VehicleModel>()).ToList();
        runner.ClientSession.DestroyPlayer(runner.LocalPlayer!);
        Run(0.1f);
        Assert.Equal(zones, Zones());
        Assert.All(vehicles, vehicle => Assert.True(!vehicle.IsAlive || vehicle.marks[0].IsActive));
        Assert.Contains(vehicles, vehicle => vehicle.IsAlive);

        string[] Zones() => [.. Runtime.Scenes.Loaded.SelectMany(scene => scene.Roots)
            .SelectMany(root => root.GetAllInChildren<GamemodePlayerTeamVisualToggle>())
            .Select(zone => (zone.TeamARoot!.IsActive ? zone.TeamARoot : zone.TeamBRoot!).Name)];
    }

    [Fact]
    public void DrivingMakesNoGarbage()
    {
        // It turns within the free middle of the level. Sparks off a wall are new ones each time.
        using var runner = Start(vehicle: "scout");
        Runtime.Devices.Keyboard.Press(Key.W);
        Runtime.Devices.Keyboard.Press(Key.D);
        Run(4);
        Assert.Equal(0, Allocations.Of(() => Run(1)));
    }

    /// <summary>Coins and shots come and go all the time: their scene objects are used again, and lists soon are as long as they get.</summary>
    [Fact]
    public void AMatchSoonMakesNoMoreGarbage()
    {
        using var runner = Start("coin-haul", drivers: 1);
        foreach (var vehicle in new MatchSetup().Vehicles.GetAllVehicleIdsForLevel(0).Skip(1))
        {
            LevelHalcyonRunner.CreatePlayer(runner.ClientSession!, LevelHalcyonRunner.LocalAditionalAIPlayerArchetypeName, vehicle);
        }

        Run(40);
        var lastObject = new SceneObject("Before").Id;
        var frames = 0;
        for (var frame = 0; frame < 25 / Frame; frame++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            Runtime.RunFrame(Frame);
            frames += GC.GetAllocatedBytesForCurrentThread() > before ? 1 : 0;
        }

        Assert.InRange(new SceneObject("After").Id - lastObject, 1, 60);   // only how a stun looks is made anew each time
        Assert.InRange(frames, 0, 100);   // of 1500: a list that still grows, a new stun, or the runtime's own work; matches differ
        Assert.True(runner.ClientSession!.SimulationWorld.System<ProjectileSceneObjectExportSystem>().EntitySceneObjectsProvider.Version > 9);
    }

    private LevelHalcyonRunner Start(string level = "course", string vehicle = "buggy", int drivers = 0)
    {
        ModelFile.Register(Runtime.Content);
        var setup = new MatchSetup().Choose(level, vehicle, drivers);
        var runner = setup.CreateRunner(MatchPicture.Of(setup));
        runner.Initialize();
        if (runner.ClientSession!.GetSessionState<AISessionState>() is { } bots)
        {
            // They decide alike each time: who would shoot first otherwise, no test can say.
            bots.Seed = 1;
        }

        return runner;
    }

    private void Run(float seconds)
    {
        for (var frame = 0; frame < seconds / Frame; frame++)
        {
            Runtime.RunFrame(Frame);
        }
    }

    private static SceneObject VehicleOf(LevelHalcyonRunner runner)
    {
        var session = runner.ClientSession!;
        var rules = session.GetSessionState<SimulationSessionState>()!;
        var vehicle = rules.GetVehicleEntityForPlayerId(session.GetPlayerId(runner.LocalPlayer!));
        return HcEntitySceneObjectComponentUtils.GetEntitySceneObject(session.EntityManager, vehicle)!;
    }
}
