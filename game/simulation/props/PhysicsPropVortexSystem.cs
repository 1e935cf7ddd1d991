using System.Numerics;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Draws all loose props towards a sphere above the level and swirls them around it. A mode that wants it requests it.</summary>
[UpdateIn<HcNetEntityPredictionGroup>]
public sealed class PhysicsPropVortexSystem(World world) : HcNetPredictionUpdateSystem(world)
{
    private const float RestRadius = 10;

    /// <summary>The push for each unit of distance from the sphere.</summary>
    private const float Strength = 0.006f;

    private const float Swirl = 0.01f;

    private static readonly Vector3 Center = new(0, 20, 0);

    private readonly Query props = world.Query<PhysicsPropEntity, HcRigidbodyIndex>();

    protected override void OnPredictionUpdate(bool allowEcsStructuralChanges)
    {
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        foreach (var prop in props)
        {
            var body = prop.Read<HcRigidbodyIndex>().In(physics);
            if (body.Exists)
            {
                body.Push(PushAt(body.Position) * FixedDeltaTime);
            }
        }
    }

    private static Vector3 PushAt(Vector3 position)
    {
        var way = Center - position;
        var inwards = way.NormalizedSafe();
        return (inwards + (Vector3.Cross(inwards, float3Ext.up) * Swirl)) * ((way.Magnitude() - RestRadius) * Strength);
    }
}
