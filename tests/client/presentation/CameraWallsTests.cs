using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Simulation;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>A camera that would stand behind a vehicle, where there is no room for it.</summary>
public sealed class CameraWallsTests : DrivingFixture
{
    private static readonly CollisionFilter Level = new((uint)PhysicsCategories.Level, ~0u);

    [Theory]
    [InlineData(1.2f, false, false)]
    [InlineData(2.8f, true, false)]
    [InlineData(12, true, true)]
    public void TheVehicleStaysInSight(float wallHeight, bool givesWay, bool isCloser)
    {
        AddBox(new Vector3(0, wallHeight / 2, -4), new Vector3(30, wallHeight, 0.5f), Level);
        var followed = new Vector3(0, 0.7f, 0);
        var (camera, wanted) = Look(followed);

        Assert.False(Physics.RayCast(new RayInput(followed, camera.Position, Level), out _));
        Assert.Equal(isCloser, camera.Position.Z > -4);
        Assert.Equal(givesWay, camera != wanted);
        AssertIsInPicture(followed, camera);
    }

    /// <summary>The line to the vehicle passes beside it, and yet it would fill half of the picture.</summary>
    [Theory]
    [InlineData(0.9f)]
    [InlineData(-0.9f)]
    [InlineData(0)]
    public void TheCameraGoesRoundAPillar(float aside)
    {
        AddBox(new Vector3(aside, 6, -6), new Vector3(0.8f, 12, 0.8f), Level);
        var followed = new Vector3(0, 0.7f, 0);
        var (camera, _) = Look(followed);

        Assert.InRange(MathF.Abs(camera.Position.X), 0.5f, 5);
        Assert.True(aside == 0 || camera.Position.X * aside < 0);
        Assert.InRange(Vector3.Distance(camera.Position, followed), 7, 9);
        AssertIsInPicture(followed, camera);
    }

    [Fact]
    public void TheCameraHardlyLeavesTheGround()
    {
        // The ground ends 1000 m from its middle.
        var followed = new Vector3(0, 0.7f, -996);
        var (camera, _) = Look(followed);

        Assert.InRange(camera.Position.Z, -1002.1f, -1001);
        AssertIsInPicture(followed, camera);
    }

    /// <summary>No camera is as fast as a vehicle that spins: what it gets into must not fill the picture.</summary>
    [Fact]
    public void WhatTheCameraCannotAvoidGivesWay()
    {
        var followed = new Vector3(0, 0.7f, 0);
        AddBox(new Vector3(0, 6, -7), new Vector3(5, 12, 5), Level);
        Run(0.1f);
        var walls = new CameraWalls(Session);
        var eye = followed + new Vector3(7.2f, 3.2f, 0);
        Frames(eye);
        Assert.Equal(0, walls.Clearing);
        Frames(followed + new Vector3(0, 3.2f, -7.2f), count: 10);
        Assert.InRange(walls.Clearing, 0.8f, 1);
        Frames(eye);
        Assert.Equal(0, walls.Clearing);

        void Frames(Vector3 place, int count = 90)
        {
            for (var frame = 0; frame < count; frame++)
            {
                walls.Keep(followed, new CameraState(place, Quaternion.LookRotation(followed - place), 58), 1 / 60f);
            }
        }
    }

    /// <summary>The wall behind the vehicle has sent the camera up, and the arch ahead is low.</summary>
    [Theory]
    [InlineData(5)]
    [InlineData(6)]
    public void TheCameraComesThroughAnArchBelowItsTop(float wallHeight)
    {
        AddBox(new Vector3(0, wallHeight / 2, -4), new Vector3(30, wallHeight, 0.5f), Level);
        AddBox(new Vector3(0, 7.5f, 6), new Vector3(30, 3, 1.6f), Level);
        Run(0.1f);
        var (walls, eye) = (new CameraWalls(Session), default(Vector3));
        for (var frame = -60; frame < 90; frame++)
        {
            var followed = new Vector3(0, 0.7f, MathF.Max(0, frame) / 3);
            var behind = followed + new Vector3(0, 3.2f, -7.2f);
            eye = walls.Keep(followed, new CameraState(behind, Quaternion.LookRotation(followed - behind), 58), 1 / 60f).Position;
            Assert.False(MathF.Abs(eye.Z - 6) < 0.8f && eye.Y > 6, $"At {eye} it is in the arch.");
        }

        Assert.InRange(eye.Z, 20, 30);
    }

    private static void AssertIsInPicture(Vector3 place, CameraState camera)
    {
        var seen = Vector3.Transform(place - camera.Position, Quaternion.Conjugate(camera.Rotation));
        Assert.InRange(MathF.Atan2(MathF.Abs(seen.Y), seen.Z) * Scalar.RadiansToDegrees, 0, camera.FieldOfView / 2);
    }

    /// <summary>What is seen when everything has come to rest.</summary>
    private (CameraState Camera, CameraState Wanted) Look(Vector3 followed)
    {
        Run(0.1f);
        var eye = followed + new Vector3(0, 3.2f, -7.2f);
        var wanted = new CameraState(eye, Quaternion.LookRotation(followed + new Vector3(0, 0, 6) - eye), 58);
        var walls = new CameraWalls(Session);
        var camera = wanted;
        for (var frame = 0; frame < 120; frame++)
        {
            camera = walls.Keep(followed, wanted, 1 / 60f);
        }

        return (camera, wanted);
    }
}
