using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Tests.Simulation;

public class RaycastRequestTests
{
    [Theory]
    [InlineData(5, true, 0.5f)]
    [InlineData(1, true, 0.7f)]
    [InlineData(-1, false, 0)]
    public void WhatARayLooksAheadIsTakenOffItsEnd(float groundHeight, bool hits, float validFraction)
    {
        var world = new PhysicsWorld();
        var ground = new RigidBody
        {
            Pose = new RigidPose(new Vector3(0, groundHeight - 0.5f, 0), Quaternion.Identity),
            Collider = Collider.Box(Vector3.One, CollisionFilter.Everything),
        };
        world.Build(new StaticLevel([ground]));
        var ray = new RayInput(new Vector3(0, 10, 0), Vector3.Zero, CollisionFilter.Everything);

        var result = RaycastPerformRequestsSystem.Cast(world, new RaycastRequest(ray, 0.8f));

        Assert.Equal(hits, result.hasHitted);
        Assert.Equal(validFraction, result.validFraction, 0.0001f);
    }

    [Fact]
    public void EveryEntityHasItsOwnListHoweverLong()
    {
        var lists = new EntityLists<int>();
        var (a, b) = (new Entity(1, 1), new Entity(2, 1));
        for (var value = 0; value < 200; value++)
        {
            lists.Add(value % 2 == 0 ? a : b, value);
        }

        Assert.Equal(Enumerable.Range(0, 100).Select(value => value * 2), lists[a].ToArray());

        lists.Clear();
        lists.Add(b, 7);
        Assert.Equal([7], lists[b].ToArray());
        Assert.Equal(0, lists[a].Length);
    }
}
