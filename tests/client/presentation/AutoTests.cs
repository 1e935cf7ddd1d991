using System.Numerics;
using Zell.Autos;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>What moves by itself.</summary>
public sealed class AutoTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void AFollowerSetsOffFarAwayAndStopsNearby()
    {
        var follower = new SceneObject("follower").Add<AutoFollow>();
        (follower.minDistance, follower.maxDistance) = (2, 5);
        var target = new SceneObject("target").Transform;
        target.Position = new Vector3(4, 0, 0);
        follower.StartToFollow(target, 1);
        Frames(10);
        Assert.Equal(0, follower.Transform.Position.X);
        target.Position = new Vector3(6, 0, 0);
        Frames(100);
        Assert.Equal(4, follower.Transform.Position.X, 0.11f);
    }

    [Fact]
    public void AMoveEndsWhereItShallAndBeginsAgainFromItsStart()
    {
        var move = new SceneObject("lift").Add<AutoMove>();
        (move.duration, move.endPosition) = (1, new Vector3(0, 10, 0));
        Frames(1);
        move.StartAction();
        Frames(5);
        Assert.Equal(5, move.Transform.Position.Y, 0.01f);
        Frames(10);
        Assert.Equal(10, move.Transform.Position.Y);
        Assert.False(move.active);
        move.StartAction();
        Frames(1);
        Assert.Equal(1, move.Transform.Position.Y, 0.01f);
    }

    [Fact]
    public void AReactionWobblesAndReturnsToRest()
    {
        var part = new SceneObject("part").Transform;
        part.LocalPosition = Vector3.UnitX;
        var reaction = new ActionReactionAnimation
        {
            linkedState = VehicleMechanicsActionStates.Jump, animationTarget = part,
            animationData = new VehicleActionAnimationData { length = 1, posY = Curve.Linear(0, 0, 1, 1) },
        };
        reaction.Init();
        reaction.Play(VehicleMechanicsActionStates.Drift);
        reaction.Update(0.5f);
        Assert.Equal(Vector3.UnitX, part.LocalPosition);
        reaction.Play(VehicleMechanicsActionStates.Jump);
        reaction.Update(0.5f);
        Assert.Equal(0.5f, part.LocalPosition.Y, 0.001f);
        reaction.Update(0.5f);
        Assert.Equal(Vector3.UnitX, part.LocalPosition);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhatIsLetGoStaysInItsPlaceAndOutlivesItsOwnerOnlyIfItMay(bool isManaged)
    {
        var owner = new SceneObject("owner");
        var part = new SceneObject("part", owner);
        part.Transform.LocalPosition = Vector3.UnitX;
        var release = owner.Add<UnAttachChild>();
        (release.objectToUnAttach, release.manageObjectLife) = (part, isManaged);
        Frames(1);
        owner.Transform.Position = new Vector3(0, 5, 0);
        Assert.Equal(Vector3.UnitX, part.Transform.Position);
        owner.Destroy();
        Frames(1);
        Assert.Equal(!isManaged, part.IsAlive);
    }

    [Fact]
    public void AFaceIsPulledOnceForEachTimeThatItIsAskedFor()
    {
        var figure = new SceneObject("figure");
        figure.Add<Animator>();
        var mask = figure.Add<VehicleMaskAnim>();
        mask.clip = new AnimationClip { Tracks = [new ClipTrack { Property = "y", Curve = Curve.Linear(0, 0, 1, 1) }] };
        Frames(3);
        Assert.Equal(0, figure.Transform.LocalPosition.Y);
        mask.play = true;
        Frames(5);
        Assert.Equal((0.5f, false), (MathF.Round(figure.Transform.LocalPosition.Y, 3), mask.play));
        mask.play = true;
        Frames(2);
        Assert.Equal(0.2f, figure.Transform.LocalPosition.Y, 0.001f);
        mask.Enabled = false;
        Frames(1);
        Assert.Equal(0, figure.Transform.LocalPosition.Y);
    }

    private void Frames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            runtime.RunFrame(0.1f);
        }
    }
}
