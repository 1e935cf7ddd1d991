/*
 * Makes a chain of bones follow its root with a lag that grows along the chain. Enabling records
 * the rest pose and the weights. In each late update Trail moves the stored world positions, then
 * Pose turns and places the transforms to match them. The first bone has to hang directly on the
 * root and the others each on the one before, since rotations are built up in that order. With
 * fewer than two bones nothing moves.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets a chain of bones trail behind the vehicle like a hose. The bones keep their lengths.</summary>
[UpdateOrder(-200)]
public sealed class VehicleDampHose : Behaviour
{
    /// <summary>What the hose is fixed to.</summary>
    public Transform root = null!;

    /// <summary>About the seconds that a bone lags behind.</summary>
    public float smoothTime = 0.05f;

    /// <summary>That far from where it belongs, a bone no longer lags.</summary>
    public float maxDistance = 1;

    public float boneWeightScale = 1;

    /// <summary>How loose each bone is, from the first at 0 to the last at 1.</summary>
    public Curve boneWeightDistribution = Curve.Linear(0, 0, 1, 1);

    /// <summary>From the root on.</summary>
    public Transform[] boneTransforms = [];

    private Bone[] bones = [];

    /// <summary>To be called when the weights were changed while the hose swings.</summary>
    public void UpdateWeights()
    {
        for (var i = 0; i < bones.Length; i++)
        {
            // With five bones the second is at 0.25. A lone bone gets 0, which avoids a division
            // by zero.
            var along = bones.Length > 1 ? (float)i / (bones.Length - 1) : 0;
            bones[i].Weight = Scalar.Saturate(boneWeightDistribution.Evaluate(along) * boneWeightScale);
        }
    }

    protected override void OnEnable()
    {
        // The pose the bones have at this moment becomes the rest pose, and velocities start at
        // zero.
        bones = [.. boneTransforms.Select(bone => new Bone
        {
            LocalPosition = bone.LocalPosition,
            LocalRotation = bone.LocalRotation,
            PositionFromRoot = Vector3.Transform(bone.Position, root.WorldToLocal),
            Position = bone.Position,
        })];
        UpdateWeights();
    }

    protected override void OnLateUpdate()
    {
        if (bones.Length >= 2)
        {
            // Only the X scale is used, so the root has to be scaled evenly.
            Trail(root.Position, root.Rotation, root.WorldScale.X, Runtime.Current.Time.DeltaTime);
            Pose(root.Rotation);
        }
    }

    private void Trail(Vector3 rootPosition, Quaternion rootRotation, float scale, float deltaTime)
    {
        // The first bone is fixed to the root without lag.
        bones[0].Position = rootPosition + Vector3.Transform(bones[0].LocalPosition * scale, rootRotation);
        var rotation = rootRotation * bones[0].LocalRotation;
        for (var i = 1; i < bones.Length; i++)
        {
            // By reference, because Bone is a struct and changes to a copy would be lost.
            ref var bone = ref bones[i];
            var previous = bones[i - 1].Position;
            var rigid = previous + Vector3.Transform(bone.LocalPosition * scale, rotation);
            var atRest = rootPosition + Vector3.Transform(bone.PositionFromRoot * scale, rootRotation);
            var before = Vector3.Lerp(atRest, bone.Position, bone.Weight);
            var away = Scalar.Saturate((before + (bone.Velocity * deltaTime) - rigid).Length() / maxDistance);
            // The lag hardly changes until the bone is far off: at half of maxDistance 98 percent
            // is left, at nine tenths 47, and at the full distance none.
            var lag = (1 - MathF.Pow(away, 6)) * bone.Weight * smoothTime;
            var damped = Smoothing.Damp(before, rigid, ref bone.Velocity, lag, deltaTime);
            var direction = Vectors.Normalize(damped - previous);
            // Damping may stretch or squeeze the link, so only its direction is kept and the
            // length is set again. A weight of 0 gives the rest place.
            bone.Position = Vector3.Lerp(atRest, previous + (direction * bone.LocalPosition.Length() * scale), bone.Weight);
            rotation *= bone.LocalRotation;
        }
    }

    private void Pose(Quaternion parent)
    {
        for (var i = 0; i < bones.Length; i++)
        {
            if (i < bones.Length - 1)
            {
                var atRest = parent * bones[i].LocalRotation;
                var next = bones[i + 1];
                // The smallest turn that points this bone at the next one's new place. The last
                // bone has no next and keeps its local rotation.
                var turn = Quaternion.FromTo(Vector3.Transform(next.LocalPosition, atRest), next.Position - bones[i].Position);
                var world = turn * atRest;
                boneTransforms[i].LocalRotation = Quaternion.Conjugate(parent) * world;
                parent = world;
            }

            // Placed from the root outwards, because moving or turning a bone carries its children
            // along.
            boneTransforms[i].Position = bones[i].Position;
        }
    }

    private struct Bone
    {
        public Vector3 LocalPosition;
        public Quaternion LocalRotation;
        public Vector3 PositionFromRoot;
        /// <summary>
        /// In the world, and kept between frames. The lag comes from this memory.
        /// </summary>
        public Vector3 Position;
        public Vector3 Velocity;
        public float Weight;
    }
}
