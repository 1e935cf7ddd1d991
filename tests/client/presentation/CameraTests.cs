using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>Which camera is seen through, and where it stands.</summary>
public sealed class CameraTests : IDisposable
{
    private const float Frame = 1 / 60f;

    private readonly Runtime runtime = new();
    private readonly CameraBrain brain = new SceneObject("Camera").Add<CameraBrain>();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void TheWatchedVehicleIsSeenByTheCameraForWhatItDoes()
    {
        var (mine, other) = (AddVehicle("mine"), AddVehicle("other"));
        other.SetMeAsCurrentCameraSystem(brain);
        mine.SetMeAsCurrentCameraSystem(brain);
        Assert.Equal("mine ground", Seen());

        mine.SetAirCameraState(isStunJump: false);
        other.SetAirCameraState(isStunJump: false);
        Assert.Equal("mine air", Seen());

        // Nobody made a camera for that, so the picture stays.
        mine.SetAirCameraState(isStunJump: true);
        mine.SetCurrentCameraSettings(CameraSettingsId.BigCharacter, CameraContext.Grounded);
        Assert.Equal("mine air", Seen());
        Assert.Equal([10, 11, 0, 1], Priorities(mine).Concat(Priorities(other)));

        mine.Owner.Destroy();
        runtime.RunFrame(Frame);
        other.SetMeAsCurrentCameraSystem(brain);
        Assert.Equal("other air", Seen());
    }

    [Fact]
    public void ThePicturePassesFromCameraToCameraWithoutAJump()
    {
        var (near, far) = (AddCamera("near", new Vector3(0, 0, 0)), AddCamera("far", new Vector3(10, 0, 0)));
        near.Priority = 5;
        runtime.RunFrame(Frame);
        far.Priority = 5;
        var last = brain.State.Position.X;
        for (var frame = 0; frame < 35; frame++)
        {
            runtime.RunFrame(Frame);
            Assert.InRange(brain.State.Position.X - last, 0, 0.6f);
            last = brain.State.Position.X;
        }

        Assert.Equal(10, last);
    }

    /// <param name="pitch">Degrees by which the vehicle's nose points down.</param>
    /// <param name="roll">Degrees by which the vehicle lies on its side.</param>
    /// <param name="height">How far up the axis points that the cameras take for up.</param>
    [Theory]
    [InlineData(10, 0, 1)]
    [InlineData(0, 40, 1)]
    [InlineData(-88, 0, 0.05f)]
    [InlineData(0, 180, -1)]
    public void TheCamerasKeepLevelUntilTheVehicleIsSteepOrUpsideDown(float pitch, float roll, float height)
    {
        var followed = new CameraTargetRotationControl().GetGroundTargetRotation(Quaternion.FromEuler(pitch, 70, roll));
        Assert.Equal(height, Vector3.Transform(Vector3.UnitY, followed).Y, 0.02f);
    }

    /// <summary>The vehicle is always in the picture, whatever it does, and the camera never goes through it.</summary>
    [Fact]
    public void TheChaseCameraKeepsTheVehicleInThePicture()
    {
        var vehicle = new SceneObject("Vehicle");
        var camera = new SceneObject("Chase").Add<ChaseCamera>();
        camera.Follow = vehicle.Transform;
        var random = new Xorshift(7);
        var (speed, heading) = (0f, 0f);
        for (var frame = 0; frame < 3000; frame++)
        {
            if (frame % 90 == 0)
            {
                (speed, heading) = (random.NextFloat(-25, 42), heading + random.NextFloat(-180, 180));
            }

            vehicle.Transform.Rotation = Quaternion.AboutAxis(Vector3.UnitY, heading);
            vehicle.Transform.Position += vehicle.Transform.Forward * speed * Frame;
            runtime.RunFrame(Frame);
            var view = brain.State;
            var seen = Vector3.Transform(vehicle.Transform.Position - view.Position, Quaternion.Conjugate(view.Rotation));
            var half = MathF.Tan(view.FieldOfView / 2 * Scalar.DegreesToRadians);
            Assert.InRange(seen.Z, 3, 16);
            Assert.InRange(MathF.Abs(seen.Y / seen.Z), 0, half * 0.9f);
            Assert.InRange(MathF.Abs(seen.X / seen.Z), 0, half * 1.6f);
        }
    }

    private static IEnumerable<int> Priorities(VehicleCameraSystem system) =>
        system.cameraSettings[0].cameras.Select(data => data.camera!.Priority);

    private string Seen()
    {
        runtime.RunFrame(Frame);
        return runtime.Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllInChildren<VirtualCamera>())
            .Single(camera => camera.IsLive).Owner.Name;
    }

    private VehicleCameraSystem AddVehicle(string name)
    {
        // It is built while it is switched off, as if it came from a template.
        var vehicle = new SceneObject(name) { IsActive = false };
        var system = vehicle.Add<VehicleCameraSystem>();
        CameraContextData Camera(CameraContext context, string what) =>
            new() { context = context, camera = new SceneObject($"{name} {what}", vehicle).Add<ChaseCamera>() };
        system.cameraSettings =
        [
            new CameraSettings { cameras = [Camera(CameraContext.Grounded, "ground"), Camera(CameraContext.AirMode, "air")] },
            new CameraSettings { settingsKey = CameraSettingsId.BigCharacter },
        ];
        vehicle.IsActive = true;
        return system;
    }

    private static ChaseCamera AddCamera(string name, Vector3 at)
    {
        var camera = new SceneObject(name).Add<ChaseCamera>();
        camera.Follow = new SceneObject("target").Transform;
        camera.Follow.Position = at;
        return camera;
    }
}
