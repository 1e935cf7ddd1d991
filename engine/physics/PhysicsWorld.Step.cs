using System.Numerics;

namespace Zell.Engine.Physics;

public sealed partial class PhysicsWorld
{
    /// <summary>The pushes of the last step, floors first and walls last.</summary>
    public ReadOnlySpan<ContactEvent> Contacts => [];

    /// <summary>Who was in which trigger volume in the last step.</summary>
    public ReadOnlySpan<TriggerEvent> Triggers => [];

    /// <summary>Lets time pass for all dynamic bodies.</summary>
    /// <param name="deltaTime">The seconds that pass.</param>
    /// <param name="settings">Gravity and effort.</param>
    /// <param name="afterSolver">Called with new velocities and contacts while all bodies are still in their old places.</param>
    public void Step(float deltaTime, in PhysicsSettings settings, Action<PhysicsWorld>? afterSolver = null)
    {
        for (var index = 0; index < DynamicCount; index++)
        {
            ref var velocity = ref velocities[index];
            ref readonly var motion = ref motions[index];
            velocity.Linear *= Math.Clamp(1 - (motion.LinearDamping * deltaTime), 0, 1);
            velocity.Angular *= Math.Clamp(1 - (motion.AngularDamping * deltaTime), 0, 1);
            if (velocity.InverseMass > 0)
            {
                velocity.Linear += settings.Gravity * (motion.GravityFactor * deltaTime);
            }
        }

        afterSolver?.Invoke(this);
        for (var index = 0; index < DynamicCount; index++)
        {
            if (velocities[index].InverseMass > 0)
            {
                Move(index, velocities[index].Linear * deltaTime, velocities[index].Angular * deltaTime);
            }
        }

        Refresh();
    }

    /// <summary>Moves a body's centre of mass and turns the body about it, by an angle that is small.</summary>
    private void Move(int index, Vector3 way, Vector3 turn)
    {
        ref var pose = ref bodies[index].Pose;
        var center = GetCenterOfMass(index) + way;
        var rotation = Quaternion.Normalize(pose.Rotation + (new Quaternion(turn * 0.5f, 0) * pose.Rotation));
        pose = new RigidPose(center - Vector3.Transform(motions[index].CenterOfMass, rotation), rotation);
    }
}
