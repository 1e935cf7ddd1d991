using System.Numerics;
using System.Runtime.InteropServices;

namespace Zell.Engine.Physics;

public sealed partial class PhysicsWorld
{
    /// <summary>Contacts whose normal rises less than this are walls.</summary>
    private const float WallSlope = 0.3f;

    private readonly CollisionFinder collisions = new();
    private readonly ContactSolver solver = new();
    private readonly StillBodies still = new();
    private readonly List<ContactEvent> contacts = [];

    /// <summary>The pushes of the last step, floors first and walls last. Bodies that lie still among themselves are not told of.</summary>
    public ReadOnlySpan<ContactEvent> Contacts => CollectionsMarshal.AsSpan(contacts);

    /// <summary>Who was in which trigger volume in the last step.</summary>
    public ReadOnlySpan<TriggerEvent> Triggers => CollectionsMarshal.AsSpan(collisions.Triggers);

    /// <summary>Lets time pass for all dynamic bodies.</summary>
    /// <param name="deltaTime">The seconds that pass.</param>
    /// <param name="settings">Gravity and effort.</param>
    /// <param name="afterSolver">Called with new velocities and contacts while all bodies are still in their old places.</param>
    public void Step(float deltaTime, in PhysicsSettings settings, Action<PhysicsWorld>? afterSolver = null)
    {
        Refresh();
        Damp(deltaTime);
        collisions.Find(this, still, deltaTime, settings);
        solver.Solve(this, still, collisions.Sets, deltaTime, settings);
        still.Remember(this, collisions.Reaches, collisions, solver);
        ReportContacts();
        afterSolver?.Invoke(this);
        solver.MoveBodies(this);
        Refresh();
    }

    private void Damp(float deltaTime)
    {
        for (var index = 0; index < DynamicCount; index++)
        {
            ref readonly var motion = ref motions[index];
            velocities[index].Linear *= Math.Clamp(1 - (motion.LinearDamping * deltaTime), 0, 1);
            velocities[index].Angular *= Math.Clamp(1 - (motion.AngularDamping * deltaTime), 0, 1);
        }
    }

    /// <summary>Whoever keeps only the last contact of a body so learns of the wall, not of the ground before it.</summary>
    private void ReportContacts()
    {
        contacts.Clear();
        ReportContacts(walls: false);
        ReportContacts(walls: true);
    }

    private void ReportContacts(bool walls)
    {
        var sets = collisions.Sets;
        for (var index = 0; index < sets.Length; index++)
        {
            ref readonly var set = ref sets[index];
            if (MathF.Abs(set.Normal.Y) < WallSlope == walls && solver.ImpulseOf(index) is var impulse and > 0)
            {
                var contact = new ContactEvent
                {
                    BodyA = set.BodyA,
                    BodyB = set.BodyB,
                    Normal = set.Normal,
                    Impulse = impulse,
                    PointCount = set.PointCount,
                };
                for (var point = 0; point < set.PointCount; point++)
                {
                    contact.Points[point] = set.Points[point].Position;
                }

                contacts.Add(contact);
            }
        }
    }
}
