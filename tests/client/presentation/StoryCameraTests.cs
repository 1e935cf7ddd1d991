using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>Shots of a match, the sequence after a loss, and what shakes the picture.</summary>
public sealed class StoryCameraTests : IDisposable
{
    private const float Frame = 1 / 60f;

    private readonly Runtime runtime = new();

    public StoryCameraTests() => ModelFile.Register(runtime.Content);

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void EachShotTakesThePictureAndGivesItBack()
    {
        var (vehicle, brain) = Watch();
        var shots = Actors.Place("objects/cinematics/coin-haul", Vector3.Zero).GetRequired<GamemodeCinematicsBehaviour>();
        shots.localVehicleCameraProxies[0].ProxyCamera = vehicle.GetInChildren<VehicleCameraSystem>()!.CurrentVirtualCamera;
        shots.localVehicleFollowCameras[0].Follow = vehicle.Transform;
        Frames(2);
        Assert.Equal("Ground camera", Live());
        (SceneObject Shot, string Camera)[] expected =
        [
            (shots.waitingShot!, "From above"), (shots.introShot!, "Intro"), (shots.countdownShot!, "Countdown"), (shots.outroShot!, "Outro"),
        ];
        foreach (var (shot, camera) in expected)
        {
            shots.ActivateShot(shot);
            Frames(1);
            Assert.Equal(camera, Live());
        }

        shots.DeactivateCurrentShot();
        Frames(60);
        Assert.Equal("Ground camera", Live());
        Assert.InRange(Vector3.Distance(brain.Transform.Position, vehicle.Transform.Position), 0, 10);
    }

    [Fact]
    public void AfterALossOneSeesWreckWinnerAndAtOnceTheOwnVehicleAgain()
    {
        var (vehicle, brain) = Watch();
        var winner = Actors.Vehicle("dozer", new Vector3(60, 0, 0), 0);
        var death = Actors.Place("objects/cinematics/death", Vector3.Zero).GetRequired<DeathCameraSequenceBehaviour>();
        Frames(5);
        death.Play(vehicle, winner);
        Frames(30);
        Assert.Equal("Wreck", Live());
        Frames(90);
        Assert.Equal("Both", Live());

        // However far away the winner is.
        Assert.InRange(Vector3.Distance(brain.Transform.Position, vehicle.Transform.Position), 0, 12);
        Frames(240);
        Assert.Equal("Winner", Live());
        Assert.InRange(Vector3.Distance(brain.Transform.Position, winner.Transform.Position), 0, 10);

        death.sequenceDirector!.Stop();
        Frames(1);
        Assert.InRange(Vector3.Distance(brain.Transform.Position, vehicle.Transform.Position), 0, 10);
    }

    [Theory]
    [InlineData("spin-out", true)]
    [InlineData("jolt", false)]
    public void WhoSpinsSeesHisVehicleTurnAndNotTheWorld(string stun, bool isSteady)
    {
        var (vehicle, brain) = Watch();
        Frames(60);
        var before = brain.Transform.Forward;
        var visuals = vehicle.GetInChildren<StunnedTargetVisuals>()!;
        var id = Actors.Load<StunnedStateConfiguration>("data/stuns/" + stun).GetId();
        visuals.OnStartStunnedState(id);
        vehicle.Transform.Rotation = Quaternion.AboutAxis(Vector3.UnitY, 180);
        Frames(60);
        Assert.Equal(isSteady, Vector3.Dot(before, brain.Transform.Forward) > 0.99f);

        visuals.OnEndStunnedState(id);
        Frames(90);
        Assert.InRange(Vector3.Dot(vehicle.Transform.Forward, brain.Transform.Forward), 0.9f, 1);
    }

    [Theory]
    [InlineData(1.9f, "")]
    [InlineData(2, "2")]
    [InlineData(7, "5")]
    [InlineData(10, "10")]
    public void OnlyTheStrongestShakeThatALandingDeservesIsFelt(float speed, string expected)
    {
        var vehicle = new SceneObject("vehicle") { IsActive = false };
        var felt = new List<(string Name, float Strength)>();
        var control = vehicle.Add<CameraImpulseControl>();
        control.onLandImpulseSelection = [.. new[] { 5f, 2, 10 }.Select(least =>
        {
            var source = new SceneObject($"{least}", vehicle).Add<DirectionalCameraImpulseSource>();
            source.impulseDefinition = new ImpulseDefinition { rawSignal = Push(), amplitudeGain = least / 1000, timeEnvelope = new() { sustain = 1 } };
            return new ImpulseSelectorConfig { source = source, minImpulse = least };
        })];
        vehicle.IsActive = true;
        Frames(1);
        control.GenerateLandImpulse(new Vector3(0, -speed, 0));
        var (move, _) = CameraStage.Current.Shakes.Advance(Vector3.Zero, Frame);
        Assert.Equal(expected.Length == 0 ? 0 : speed * float.Parse(expected) / 1000, -move.Y, 0.0001f);
    }

    [Fact]
    public void ShakesFadeWithDistanceAndAreNeverTooMuch()
    {
        var definition = new ImpulseDefinition { rawSignal = Push(), impactRadius = 5, dissipationDistance = 10, timeEnvelope = new() { sustain = 9 } };
        var shakes = new CameraShakes();
        shakes.Add(definition, Vector3.Zero, new Vector3(0.1f, 0, 0));
        Assert.Equal(0.1f, shakes.Advance(new Vector3(0, 5, 0), 0).Move.X, 0.0001f);
        Assert.Equal(0.05f, shakes.Advance(new Vector3(0, 10, 0), 0).Move.X, 0.0001f);
        Assert.Equal(0, shakes.Advance(new Vector3(0, 15, 0), 0).Move.X);
        for (var i = 0; i < 20; i++)
        {
            shakes.Add(definition, Vector3.Zero, new Vector3(3, 0, 0));
        }

        var (move, turn) = shakes.Advance(Vector3.Zero, 0);
        Assert.Equal(CameraShakes.MostMetres, move.Length(), 0.001f);
        Assert.InRange(Quaternion.Angle(Quaternion.Identity, turn), 0, CameraShakes.MostDegrees + 0.01f);
        shakes.Advance(Vector3.Zero, 10);
        Assert.Equal(Vector3.Zero, shakes.Advance(Vector3.Zero, 0).Move);
    }

    private static ShakeSignal Push() => new() { duration = 1, z = Curve.Constant(1), turnX = Curve.Constant(20) };

    private static string Live() => CameraStage.Current.Live!.Owner.Name;

    private static (SceneObject Vehicle, CameraBrain Brain) Watch()
    {
        var vehicle = Actors.Vehicle("racer", new Vector3(-20, 0, 0), 90);
        var brain = new SceneObject("Camera").Add<CameraBrain>();
        vehicle.GetInChildren<VehicleCameraSystem>()!.SetMeAsCurrentCameraSystem(brain);
        return (vehicle, brain);
    }

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            runtime.RunFrame(Frame);
        }
    }
}
