using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Rotation = Zell.Engine.Physics.Rotation;

namespace Zell.Clankers.Tests.Simulation;

public sealed class FollowEntityTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0.5f, 2, 15)]
    [InlineData(1, 4, 30)]
    public void AnObjectGoesWhereTheBodyOfAnotherOneWillBe(float interpolation, float x, float degrees)
    {
        runtime.Time.FixedDeltaTime = 0.5f;
        var target = new SceneObject("target").Add<EntityReferenceTarget>();
        var follower = new SceneObject("follower").Add<FollowEntity>();
        follower.interpolation = interpolation;
        follower.SetEntityReferenceTarget(target);
        runtime.RunFrame(0.02f);
        Assert.Equal(Vector3.Zero, follower.Transform.Position);

        var entities = runtime.DefaultWorld.Entities;
        var body = entities.Create();
        entities.Add(body, new Translation { Value = new Vector3(3, 0, 0) });
        entities.Add(body, new Rotation { Value = Quaternion.Identity });
        entities.Add(body, new PhysicsVelocity { Linear = new Vector3(2, 0, 0), Angular = new Vector3(0, MathF.PI / 3, 0) });
        target.Convert(body);
        runtime.RunFrame(0.02f);

        Assert.Equal(new Vector3(x, 0, 0), follower.Transform.Position);
        Assert.Equal(degrees, Quaternion.Angle(Quaternion.Identity, follower.Transform.Rotation), 0.01f);
    }
}
