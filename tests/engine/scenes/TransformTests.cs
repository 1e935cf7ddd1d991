using System.Numerics;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Scenes;

public sealed class TransformTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void AChildFollowsItsParentAndKeepsItsPlaceWhenItLeaves()
    {
        var car = new SceneObject("car").Transform;
        var gun = new SceneObject("gun", car.Owner).Transform;
        gun.LocalPosition = new Vector3(0, 0, 2);
        AssertNear(new Vector3(0, 0, 2), gun.Position);

        // A quarter turn about up takes forward to the right.
        car.SetPose(new Vector3(10, 0, 0), Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2));
        car.LocalScale = new Vector3(2);
        AssertNear(new Vector3(14, 0, 0), gun.Position);
        AssertNear(Vector3.UnitX, gun.Forward);
        AssertNear(new Vector3(0, 0, 2), Vector3.Transform(gun.Position, car.WorldToLocal));

        gun.SetParent(null);
        AssertNear(new Vector3(14, 0, 0), gun.Position);
        AssertNear(Vector3.UnitX, gun.Forward);
        AssertNear(new Vector3(2), gun.LocalScale);

        gun.SetParent(car, keepWorldPose: false);
        Assert.Equal(new Vector3(14, 0, 0), gun.LocalPosition, Near);
        gun.Position = new Vector3(1, 2, 3);
        AssertNear(new Vector3(1, 2, 3), gun.Position);
    }

    [Fact]
    public void ARotationIsNormalisedAndAZeroOneIgnored()
    {
        var car = new SceneObject("car").Transform;
        car.Rotation = new Quaternion(0, 2, 0, 0);
        car.Rotation = default;
        car.Rotation = new Quaternion(float.NaN, 0, 0, 1);
        Assert.Equal(new Quaternion(0, 1, 0, 0), car.Rotation);
    }

    [Fact]
    public void ObjectsAreFoundByPathAndNeverHangBelowThemselves()
    {
        var car = new SceneObject("car");
        var axle = new SceneObject("axle", car);
        var wheel = new SceneObject("wheel", axle);
        Assert.Same(wheel.Transform, car.Transform.Find("axle/wheel"));
        Assert.Same(car.Transform, axle.Transform.Find("../."));
        Assert.Null(car.Transform.Find("wheel"));
        Assert.Throws<ArgumentException>(() => car.Transform.SetParent(wheel.Transform));
    }

    private static bool Near(Vector3 expected, Vector3 actual) => Vector3.Distance(expected, actual) < 1e-4f;

    private static void AssertNear(Vector3 expected, Vector3 actual) => Assert.Equal(expected, actual, Near);
}
