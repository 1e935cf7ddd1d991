using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>Parts of a vehicle that move along with it.</summary>
public sealed class VehicleVisualsTests : IDisposable
{
    private const float Frame = 1 / 60f;

    private readonly Runtime runtime = new();
    private readonly SceneObject vehicle = new("Vehicle") { IsActive = false };

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void APilotWhoComesToAHiddenVehicleIsHidden()
    {
        var mount = vehicle.Add<VehicleMountCar>();
        var visibility = vehicle.Add<VehicleVisibility>();
        vehicle.IsActive = true;
        var template = SceneObject.CreateTemplate("Pilot");
        template.Add<PilotController>();
        template.Add<MeshRenderer>();

        visibility.SetVisibility(false);
        mount.OnNewPilotPrefabRequested(template);
        Assert.False(vehicle.GetInChildren<MeshRenderer>()!.Enabled);
        visibility.SetVisibility(true);
        Assert.True(vehicle.GetInChildren<MeshRenderer>()!.Enabled);
    }

    [Fact]
    public void WhoJoinsLateSeesWhatHoldsAlready()
    {
        ModelFile.Register(runtime.Content);
        GamePlayContainerState.OpenWhereMissing();
        ContextRoot.GetContainerByIdentifier(ContextId.GamePlay).Bind<StunnedStateLogicToVisualsCollection>()
            .ToInstance(Actors.Load<StunnedStateLogicToVisualsCollection>("data/looks/stun-looks"));
        var body = Child("Body").Owner.Add<MeshRenderer>();
        vehicle.Add<VehicleVisibility>().visibilityActions = [new VisibilityAction { renderers = [body] }];
        var stun = runtime.Content.Load<StunnedStateConfiguration>("data/stuns/stall").Now();
        vehicle.Add<StunnedTargetVisuals>().effectsParent = vehicle.Transform;
        vehicle.IsActive = true;
        var entities = new EntityManager();
        var entity = entities.Create();
        entities.Add(entity, new InvisibleComponent { Value = true });
        entities.Add(entity, new StunnableComponent { CurrentStunnedStateId = stun.GetId(), StunnedTimer = 1 });

        foreach (var exporter in new HcEntitySceneObjectExporter[] { new VehicleVisibilityExporter(), new StunnedTargetExporter() })
        {
            exporter.Init(vehicle, entities, entity, null!);
            exporter.OnCreate();
            exporter.OnExport();
        }

        Assert.False(body.Enabled);
        Assert.NotNull(vehicle.Transform.Find("Stall"));
        Assert.Null(vehicle.Transform.Find("Sparks"));
    }

    /// <summary>Else wheels and pilot would float before the camera, without a body.</summary>
    [Fact]
    public void AVehicleRightBeforeTheCameraFadesAsOne()
    {
        ModelFile.Register(runtime.Content);
        var near = Actors.Vehicle("buggy", Vector3.Zero, 0);
        var coins = Actors.GiveCoins(near.GetRequired<CollectableContainer>(), 3);
        var camera = Showcase.Camera(new Vector3(0, 1, -3.5f), Vector3.Zero, 58);
        runtime.RunFrame(Frame);
        runtime.RunFrame(Frame);
        var parts = near.GetAllInChildren<MeshRenderer>();
        var all = coins.SelectMany(coin => coin.GetAllInChildren<MeshRenderer>()).Concat(parts).ToList();
        Assert.InRange(Assert.Single(all.Select(part => part.Fade).Distinct()), 0.1f, 0.9f);
        Assert.DoesNotContain(parts, part => part.FadesAlone);

        camera.Transform.Position = new Vector3(0, 1, -8);
        runtime.RunFrame(Frame);
        Assert.All(all, part => Assert.Equal(0, part.Fade));
    }

    /// <summary>Seen from 3 m above the ground and 8 m behind the watched vehicle.</summary>
    [Theory]
    [InlineData(0, -4, true)]
    [InlineData(1, -5, true)]
    [InlineData(3.5f, -4, false)]
    [InlineData(0, -2, false)]
    [InlineData(0, 4, false)]
    public void OneLooksThroughWhatHidesTheWatchedVehicle(float x, float z, bool givesWay)
    {
        var fading = VehicleGivesWay.FindFading(new Vector3(0, 3, -8), Vector3.Zero, new Vector3(x, 0, z), radius: 1.8f);
        Assert.Equal(givesWay, fading > 0.1f);
        Assert.InRange(fading, 0, 0.75f);
    }

    /// <summary>Springs feel farther than a wheel should be seen from its vehicle.</summary>
    [Theory]
    [InlineData(-0.5f, 0)]
    [InlineData(-0.4f, 0.1f)]
    [InlineData(-1.5f, -0.2f)]
    public void AWheelFollowsTheGroundButStaysWithItsVehicle(float ground, float expected)
    {
        var suspension = vehicle.Add<VehicleSuspensionVisuals>();
        var wheel = new WheelData { suspensionTransform = Child("Wheel"), wheelTranform = Child("Axle"), radius = 0.5f };
        suspension.wheelsData = [wheel];
        vehicle.IsActive = true;
        var spring = new SuspensionPointData { Direction = -Vector3.UnitY, RaycastLength = 1.5f };
        suspension.UpdateWheel(0, spring, new Vector3(0, ground, 0), 0, 0, 0, Frame);
        Assert.Equal(expected, wheel.suspensionTransform.Position.Y, 0.01f);
    }

    [Theory]
    [InlineData(0, 0, -20, 1, 0)]
    [InlineData(0, 0, 20, -1, 0)]
    [InlineData(20, 0, 0, 0, 1)]
    public void TheBodyLeansAgainstWhatPushesIt(float x, float y, float z, int noseDown, int leftDown)
    {
        var body = Child("Body");
        var lean = vehicle.Add<VehicleMotionAnimations>();
        lean.chassisRoot = body;
        vehicle.IsActive = true;
        lean.ReceiveMotionData(new VehicleMotionData { LocalAcceleration = new Vector3(x, y, z) });
        Run(0.5f);

        Assert.Equal(noseDown, -MathF.Sign(MathF.Round(body.Forward.Y, 2)));
        Assert.Equal(leftDown, MathF.Sign(MathF.Round(body.Right.Y, 2)));

        lean.ReceiveMotionData(default);
        Run(20);
        Assert.Equal(0, body.Forward.Y, 0.01f);
    }

    [Fact]
    public void AnAntennaSwingsWithinItsLimitsAndComesToRest()
    {
        var spring = vehicle.Add<VehicleGForceSpring>();
        spring.target = Child("Antenna");
        (spring.minRotation, spring.maxRotation) = (new Vector3(-25), new Vector3(25));
        spring.accelerationToRotationRatio = new Vector3(40);
        (spring.stiffness, spring.dampening) = (new Vector3(120), new Vector3(6));
        vehicle.IsActive = true;

        spring.SetAcceleration(new Vector3(0, 0, 500), default, default);
        Run(0.5f);
        Assert.Equal(25, Quaternion.Angle(Quaternion.Identity, spring.target.LocalRotation), 0.01f);
        spring.SetAcceleration(default, default, default);
        Run(3);
        Assert.Equal(0, Quaternion.Angle(Quaternion.Identity, spring.target.LocalRotation), 0.1f);
    }

    [Fact]
    public void AHoseTrailsBehindAndKeepsItsLength()
    {
        var hose = vehicle.Add<VehicleDampHose>();
        hose.root = vehicle.Transform;
        var bones = new List<Transform> { Child("0") };
        for (var i = 1; i < 5; i++)
        {
            bones.Add(new SceneObject($"{i}", bones[^1].Owner).Transform);
            bones[^1].LocalPosition = new Vector3(0, 0, -0.3f);
        }

        hose.boneTransforms = [.. bones];
        hose.boneWeightScale = 0.9f;
        vehicle.IsActive = true;
        var atRest = bones[^1].Position;
        vehicle.Transform.Position += new Vector3(0.5f, 0, 0);
        Run(2 * Frame);
        Assert.InRange(bones[^1].Position.X - atRest.X, 0.01f, 0.49f);

        Run(2);
        Assert.Equal(0.5f, bones[^1].Position.X - atRest.X, 0.001f);
        Assert.All(bones.Skip(1), bone => Assert.Equal(0.3f, bone.LocalPosition.Length(), 0.01f));
    }

    [Fact]
    public void ATrackedBodyTurnsAfterTheVehicleAsFastAsItCanWhileItsTurretLooksAhead()
    {
        var tank = vehicle.Add<TankBodyRotation>();
        (tank.frontReference, tank.bodyBase) = (vehicle.Transform, Child("Body"));
        var turret = new SceneObject("Turret", tank.bodyBase.Owner).Transform;
        tank.alignedToFront = [turret];
        (tank.minRotationSpeed, tank.maxRotationSpeed, tank.angleInterpolation) = (0.25f, 0.25f, Curve.Constant(1));
        vehicle.IsActive = true;
        Run(Frame);
        vehicle.Transform.Rotation = Quaternion.AboutAxis(Vector3.UnitY, 90);
        Run(0.5f);

        // A quarter of a turn a second.
        Assert.Equal(45, Quaternion.Angle(Quaternion.Identity, tank.bodyBase.Rotation), 3f);
        Assert.Equal(90, Quaternion.Angle(Quaternion.Identity, turret.Rotation), 0.1f);
        Run(1);
        Assert.Equal(90, Quaternion.Angle(Quaternion.Identity, tank.bodyBase.Rotation), 0.1f);
    }

    [Theory]
    [InlineData(30, 0)]
    [InlineData(-30, 0)]
    [InlineData(60, 15)]
    public void AStabilizedBodyIsLevelAsFarAsItCanTurn(float pitch, float left)
    {
        var stabilizer = vehicle.Add<TankBodyStabilizer>();
        stabilizer.bodyToStabilize = Child("Body");
        vehicle.IsActive = true;
        vehicle.Transform.Rotation = Quaternion.FromEuler(pitch, 40, 0);
        Run(Frame);

        var tilt = MathF.Asin(stabilizer.bodyToStabilize.Forward.Y) * Scalar.RadiansToDegrees;
        Assert.Equal(left, MathF.Abs(tilt), 0.1f);
    }

    private Transform Child(string name) => new SceneObject(name, vehicle).Transform;

    private void Run(float seconds)
    {
        for (var frame = 0; frame < (int)MathF.Round(seconds / Frame); frame++)
        {
            runtime.RunFrame(Frame);
        }
    }
}
