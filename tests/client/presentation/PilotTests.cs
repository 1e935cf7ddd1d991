using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

public sealed class PilotTests : IDisposable
{
    private const float Frame = 1 / 60f;

    private readonly Runtime runtime = new();

    public PilotTests() => ModelFile.Register(runtime.Content);

    public void Dispose() => runtime.Dispose();

    [Theory]
    [InlineData("scout")]
    [InlineData("racer")]
    [InlineData("buggy")]
    [InlineData("hauler")]
    [InlineData("dozer")]
    public void HandsStayOnTheWheelHoweverFarItTurns(string name)
    {
        var vehicle = Actors.Vehicle(name, Vector3.Zero, 0);
        var mount = vehicle.GetRequired<VehicleMountBase>();
        for (var steering = -1f; steering <= 1; steering += 0.25f)
        {
            mount.OnExport(new VehicleControl { Steering = steering });
            Frames(90);
            AssertHolds("Right", "rightHand");
            AssertHolds("Left", "leftHand");
        }

        void AssertHolds(string grip, string hand)
        {
            var holds = Find(vehicle, grip).Transform.Position;
            Assert.InRange(Vector3.Distance(holds, Find(vehicle, hand).Transform.Position), 0, 0.01f);
        }
    }

    [Fact]
    public void AHandReachesItsGoalWithBothBonesMoved()
    {
        var top = new SceneObject("top").Transform;
        var mid = new SceneObject("mid", top.Owner).Transform;
        var low = new SceneObject("low", mid.Owner).Transform;
        var goal = new SceneObject("goal").Transform;
        (mid.LocalPosition, low.LocalPosition) = (Vector3.UnitX, Vector3.UnitY);
        goal.SetPose(new Vector3(0, 0, 1.2f), Quaternion.FromEuler(0, 40, 0));
        var job = new TwoBoneIKJob(top, mid, low, goal) { Weight = 0 };
        job.Process(Frame);
        Assert.Equal(new Vector3(1, 1, 0), low.Position);

        job.Weight = 1;
        job.Process(Frame);
        Assert.InRange(Vector3.Distance(goal.Position, low.Position), 0, 0.001f);
        Assert.InRange(Quaternion.Angle(goal.Rotation, low.Rotation), 0, 0.1f);

        // Out of reach, the arm is straight and points there.
        goal.Position = new Vector3(0, 5, 0);
        job.Process(Frame);
        Assert.InRange(Vector3.Distance(new Vector3(0, 2, 0), low.Position), 0, 0.01f);
    }

    [Fact]
    public void WithCoinsOnBoardOneHandLetsGoAndComesBack()
    {
        var vehicle = Actors.Vehicle("scout", Vector3.Zero, 0);
        var pilot = vehicle.GetInChildren<PilotController>()!;
        var told = 0;
        pilot.OnCollectable += _ => told++;
        Frames(5);
        var coin = new SceneObject("coin").Transform;
        vehicle.GetRequired<CollectableContainer>().AddCollectableTransform(coin, null, default, Quaternion.Identity, Vector3.One);
        Frames(120);
        Assert.InRange(Distance("Right", "rightHand"), 0, 0.01f);
        Assert.InRange(Distance("Left", "leftHand"), 0.2f, 2);

        vehicle.GetRequired<CollectableContainer>().RemoveCollectableTransform(coin);
        Frames(120);
        Assert.InRange(Distance("Left", "leftHand"), 0, 0.01f);
        Assert.Equal(2, told);

        float Distance(string grip, string hand) =>
            Vector3.Distance(Find(vehicle, grip).Transform.Position, Find(vehicle, hand).Transform.Position);
    }

    [Fact]
    public void PilotsLookAtTheNearestOtherPilot()
    {
        var one = Actors.Vehicle("scout", Vector3.Zero, 0);
        var head = Find(one, "head").Transform;
        Actors.Vehicle("scout", new Vector3(6, 0, 6), 0);
        Actors.Vehicle("scout", new Vector3(-9, 0, 9), 0);
        Frames(180);
        Assert.InRange(head.Forward.X, 0.5f, 1);
    }

    [Theory]
    [InlineData(0, "landSoft")]
    [InlineData(1.4f, "landMedium")]
    [InlineData(2.29f, "landMedium")]
    [InlineData(2.3f, "landHard")]
    public void ALongerFlightEndsInAHarderLanding(float airTime, string state)
    {
        var vehicle = Actors.Vehicle("scout", Vector3.Zero, 0);
        Frames(2);
        vehicle.GetRequired<VehicleMountBase>().OnLand(airTime);
        Frames(2);
        var animator = vehicle.GetInChildren<Animator>()!;
        Assert.Equal(state, animator.GetState(animator.LayerCount - 1).Name);
        Frames(50);
        Assert.Equal("calm", animator.GetState(animator.LayerCount - 1).Name);
    }

    private static SceneObject Find(SceneObject below, string name) =>
        below.GetAllInChildren<Transform>().Find(transform => transform.Owner.Name == name)!.Owner;

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            runtime.RunFrame(Frame);
        }
    }
}
