using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>The springs on which a kind of vehicle hovers.</summary>
public sealed class SuspensionConfiguration : DataAssetVariant
{
    public const float MinStiffness = 1;
    public const float MaxStiffness = 4;
    public const float MinDampening = 0.1f;
    public const float MaxDampening = 0.9f;

    /// <summary>Clockwise seen from above, the front left one first: the ground's slope is measured from one to the next.</summary>
    public SuspensionPointConfig[] supensionPoints = [];

    /// <summary>From 0 to 1.</summary>
    public float stiffness = 0.4f;

    /// <summary>A factor of the stiffness, by how far the spring is pressed together.</summary>
    public Curve stiffnessEffectiveness = Curve.Constant(1);

    /// <summary>From 0 to 1.</summary>
    public float dampening = 0.7f;

    /// <summary>A factor of the dampening, by how far the spring is pressed together.</summary>
    public Curve dampeningEffectiveness = Curve.Constant(1);

    public PhysicsCategories belongsTo = PhysicsCategories.Everything;

    /// <summary>What counts as ground.</summary>
    public PhysicsCategories collidesWith = PhysicsCategories.Everything;

    public SuspensionPointConfig[] SuspensionPoints => supensionPoints;

    public static float Stiffness(float percent) => StiffnessUnclamped(Scalar.Saturate(percent));

    public static float StiffnessUnclamped(float percent) => Scalar.LerpUnclamped(MinStiffness, MaxStiffness, percent);

    public static float Dampening(float percent) => DampeningUnclamped(Scalar.Saturate(percent));

    public static float DampeningUnclamped(float percent) => Scalar.LerpUnclamped(MinDampening, MaxDampening, percent);

    /// <summary>Gives the entity its springs, and returns what they have in common.</summary>
    public SuspensionData ToComponentData(Entity entity, EntityManager entityManager)
    {
        var points = entityManager.AddBuffer<SuspensionPointData>(entity);
        foreach (var point in supensionPoints)
        {
            points.Add(new SuspensionPointData
            {
                LocalPosition = point.Position,
                Direction = Vector3.Transform(float3Ext.downVector, Quaternion.FromEuler(point.Rotation)),
                RaycastLength = point.RaycastLength,
            });
        }

        var results = entityManager.AddBuffer<SuspensionPresentationResult>(entity);
        results.Append(supensionPoints.Length).Fill(new SuspensionPresentationResult { RaycastHitLengthPercent = 1 });
        return new SuspensionData
        {
            CollisionFilter = new CollisionFilter((uint)belongsTo, (uint)collidesWith),
            Stiffness = Stiffness(stiffness),
            StiffnessEffectiveness = stiffnessEffectiveness,
            Dampening = Dampening(dampening),
            DampeningEffectiveness = dampeningEffectiveness,
            NumPoints = supensionPoints.Length,
        };
    }

    /// <summary>One spring: a ray from the vehicle's body towards the ground.</summary>
    public struct SuspensionPointConfig
    {
        public Vector3 Position;

        /// <summary>Turns the ray, which points down, by degrees about each axis.</summary>
        public Vector3 Rotation;

        /// <summary>The length of the spring when nothing presses it.</summary>
        public float RaycastLength;
    }
}
