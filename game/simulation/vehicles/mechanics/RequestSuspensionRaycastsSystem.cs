/*
 * Casts one ray per spring for each vehicle, from the spring's mount along its direction, as
 * placed by the body's present pose. Each ray is stretched by the way that the vehicle is about to
 * move, and its request carries the spring's share of that length.
 */
using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>Asks for the rays on which the vehicles hover: one for each spring.</summary>
public sealed class RequestSuspensionRaycastsSystem(World world) : RaycastRequesterJobSystem(world)
{
    private readonly Query vehicles = world.Query<Buffer<SuspensionPointData>, VehicleMechanicsData, HcRigidbodyIndex>();

    protected override RaycastRequestContext Context => RaycastRequestContext.Suspension;

    protected override void OnUpdateRequest()
    {
        var deltaTime = Entities.Singleton<HcTime>().fixedDeltaTime;
        var gravity = SystemUtils.GetGravity(this);
        var physics = World.System<HcNetPhysicsStepSystem>().PhysicsWorld;
        var requests = RaycastRequests;
        foreach (var vehicle in vehicles)
        {
            var body = vehicle.Read<HcRigidbodyIndex>().In(physics);
            var pose = body.Pose;
            // The movement of this tick with gravity already added. It is that of the whole body,
            // so spin is not counted.
            var way = deltaTime * (body.LinearVelocity + (gravity * deltaTime));
            ref readonly var suspension = ref vehicle.Read<VehicleMechanicsData>().Suspension;
            var points = vehicle.Buffer<SuspensionPointData>();
            // NumPoints bounds the loop, so the buffer must hold at least that many points.
            for (var index = 0; index < suspension.NumPoints; index++)
            {
                ref readonly var point = ref points[index];
                var start = pose.ToWorld(point.LocalPosition);
                var direction = Vector3.Transform(point.Direction, pose.Rotation);

                // The spring must feel the ground that it will reach in this tick, or a fast fall would go through it.
                var length = point.RaycastLength + Scalar.Max(Vector3.Dot(direction, way), 0);
                var ray = new RayInput(start, start + (direction * length), suspension.CollisionFilter);
                // Falling at 20 with a way of 0.4 along a spring of 0.5 gives a ray of 0.9 and a
                // share of about 0.56.
                requests.Add(vehicle.Entity, new RaycastRequest(ray, point.RaycastLength / length));
            }
        }
    }
}
