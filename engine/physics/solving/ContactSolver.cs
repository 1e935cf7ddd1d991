using System.Numerics;
using System.Runtime.CompilerServices;

namespace Zell.Engine.Physics;

/// <summary>
/// Finds velocities with which no body enters another, and the poses that they lead to. A step is cut into parts, in each of
/// which the contacts are gone through again; pushes carry over from part to part, but never from step to step.
/// </summary>
internal sealed class ContactSolver
{
    private const int Parts = 4;

    // Carried bodies slower than this stop for good. It stands in for sleeping, which would be memory between steps.
    private const float RestingSpeed = 0.06f;
    private const float RestingSpin = 0.08f;

    private SolverBody[] bodies = [];
    private Contact[] contacts = [];
    private ContactRow[] rows = [];
    private int contactCount;

    internal void Solve(PhysicsWorld world, StillBodies still, Span<ContactSet> sets, float deltaTime, in PhysicsSettings settings)
    {
        var part = deltaTime / Parts;
        var spring = ContactSpring.Of(part);
        Start(world, still, sets, deltaTime, settings.Gravity);
        for (var index = 0; index < Parts; index++)
        {
            AddGravity(world, settings.Gravity * part);
            if (index > 0)
            {
                RepeatPushes();
            }

            var rounds = index == 0 ? settings.SolverIterations : 1;
            for (var round = 0; round < rounds; round++)
            {
                SolveContacts(part, spring, (round & 1) == 1);
            }

            foreach (ref var body in bodies.AsSpan(0, world.DynamicCount))
            {
                if (body.InverseMass > 0)
                {
                    body.Move(part);
                }
            }

            // Once more without pushing out overlaps, so that this leaves no speed behind.
            SolveContacts(part, ContactSpring.Stiff, false);
            SumUp();
        }

        Finish(world, sets);
    }

    /// <summary>The push of a contact set of the last solve.</summary>
    internal float ImpulseOf(int contact)
    {
        var sum = 0f;
        foreach (ref readonly var row in PointsOf(contacts[contact]))
        {
            sum += row.Total;
        }

        return sum;
    }

    /// <summary>Whether a body was at rest before the last solve and is so after it, in the same place.</summary>
    internal bool HasLeftAlone(int body) => bodies[body].IsUnmoved;

    /// <summary>Moves the bodies of the world to where the solved velocities brought them.</summary>
    internal void MoveBodies(PhysicsWorld world)
    {
        for (var index = 0; index < world.DynamicCount; index++)
        {
            ref readonly var body = ref bodies[index];
            if (body is { InverseMass: > 0, IsResting: false })
            {
                var center = body.CenterOfMass + body.Way;
                var position = center - Vector3.Transform(world.Motions[index].CenterOfMass, body.Rotation);
                world.Bodies[index].Pose = new RigidPose(position, body.Rotation);
            }
        }
    }

    private void Start(PhysicsWorld world, StillBodies still, ReadOnlySpan<ContactSet> sets, float deltaTime, Vector3 gravity)
    {
        var ground = world.DynamicCount;
        if (bodies.Length <= ground)
        {
            bodies = new SolverBody[(ground * 2) + 1];
        }

        if (contacts.Length < sets.Length)
        {
            contacts = new Contact[sets.Length * 2];
            rows = new ContactRow[contacts.Length * Contact.MaxRows];
        }

        bodies[ground] = default;
        for (var index = 0; index < ground; index++)
        {
            // Without a mass nothing moves a body, not even gravity.
            bodies[index] = default;
            if (!still[index] && world.Velocities[index].InverseMass > 0)
            {
                bodies[index].Start(world.Bodies[index], world.Velocities[index], world.Motions[index]);
            }
        }

        contactCount = sets.Length;
        var firstRow = 0;
        for (var index = 0; index < sets.Length; index++)
        {
            contacts[index] = Prepare(sets[index], Math.Min(sets[index].BodyB, ground), firstRow);
            firstRow += sets[index].PointCount + Contact.FrictionRows;
        }

        // Free bodies take the whole step's gravity at once: springs made to carry them count on it.
        for (var index = 0; index < ground; index++)
        {
            if (bodies[index] is { IsTouched: false, InverseMass: > 0 })
            {
                bodies[index].Linear += gravity * (world.Motions[index].GravityFactor * deltaTime);
            }
        }
    }

    private Contact Prepare(in ContactSet set, int bodyB, int firstRow)
    {
        ref var a = ref bodies[set.BodyA];
        ref var b = ref bodies[bodyB];
        var originA = a.CenterOfMass + set.Way;
        var middle = Vector3.Zero;
        var row = firstRow;
        for (var index = 0; index < set.PointCount; index++)
        {
            var point = set.Points[index];
            middle += point.Position / set.PointCount;
            rows[row++] = ContactRow.Push(a, b, set.Normal, point.Position - originA, point.Position - b.CenterOfMass, point.Separation);
            if (point.Separation < CollisionFinder.Slack)
            {
                a.IsTouched = b.IsTouched = true;
            }
        }

        var radius = 0f;
        for (var index = 0; index < set.PointCount; index++)
        {
            radius += (set.Points[index].Position - middle).Length() / set.PointCount;
        }

        var (along, across) = Tangents(set.Normal);
        rows[row++] = ContactRow.Push(a, b, along, middle - originA, middle - b.CenterOfMass);
        rows[row++] = ContactRow.Push(a, b, across, middle - originA, middle - b.CenterOfMass);
        rows[row] = ContactRow.Twist(a, b, set.Normal, set.Normal);
        return new Contact(set.BodyA, bodyB, firstRow, set.PointCount, set.Friction, radius);
    }

    private static (Vector3 Along, Vector3 Across) Tangents(Vector3 normal)
    {
        var along = MathF.Abs(normal.X) > 0.57735f ? new Vector3(normal.Y, -normal.X, 0) : new Vector3(0, normal.Z, -normal.Y);
        along /= along.Length();
        return (along, Vector3.Cross(normal, along));
    }

    private void AddGravity(PhysicsWorld world, Vector3 change)
    {
        for (var index = 0; index < world.DynamicCount; index++)
        {
            if (bodies[index] is { IsTouched: true, InverseMass: > 0 })
            {
                bodies[index].Linear += change * world.Motions[index].GravityFactor;
            }
        }
    }

    private void RepeatPushes()
    {
        foreach (ref readonly var contact in contacts.AsSpan(0, contactCount))
        {
            var pair = new BodyPair(bodies[contact.BodyA], bodies[contact.BodyB]);
            foreach (ref readonly var row in rows.AsSpan(contact.FirstRow, contact.PointCount + Contact.FrictionRows))
            {
                pair.Push(row, row.Impulse);
            }

            pair.Return(ref bodies[contact.BodyA], ref bodies[contact.BodyB]);
        }
    }

    /// <summary>Goes through all contacts, every other time backwards, so that none is always the last.</summary>
    private void SolveContacts(float deltaTime, in ContactSpring spring, bool backwards)
    {
        for (var index = 0; index < contactCount; index++)
        {
            ref readonly var contact = ref contacts[backwards ? contactCount - 1 - index : index];
            ref var a = ref bodies[contact.BodyA];
            ref var b = ref bodies[contact.BodyB];
            var points = PointsOf(contact);
            var pair = new BodyPair(a, b);
            SolveFriction(contact, points, ref pair);
            foreach (ref var row in points)
            {
                pair.Solve(ref row, row.Way(a, b), deltaTime, spring);
            }

            pair.Return(ref a, ref b);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private void SolveFriction(in Contact contact, ReadOnlySpan<ContactRow> points, ref BodyPair pair)
    {
        var load = 0f;
        foreach (ref readonly var point in points)
        {
            load += point.Impulse;
        }

        var limit = contact.Friction * load;
        var friction = rows.AsSpan(contact.FirstRow + contact.PointCount, Contact.FrictionRows);
        pair.Solve(ref friction[0], limit);
        pair.Solve(ref friction[1], limit);
        pair.Solve(ref friction[2], limit * contact.Radius);
    }

    private void SumUp()
    {
        foreach (ref readonly var contact in contacts.AsSpan(0, contactCount))
        {
            foreach (ref var row in PointsOf(contact))
            {
                row.Total += row.Impulse;
            }
        }
    }

    private void Finish(PhysicsWorld world, ReadOnlySpan<ContactSet> sets)
    {
        for (var index = 0; index < contactCount; index++)
        {
            var upwards = sets[index].Normal.Y;
            if (MathF.Abs(upwards) > 0.5f && ImpulseOf(index) > 0)
            {
                var upper = upwards > 0 ? contacts[index].BodyA : contacts[index].BodyB;
                bodies[upper].IsCarried = true;
            }
        }

        for (var index = 0; index < world.DynamicCount; index++)
        {
            ref var body = ref bodies[index];
            ref var velocity = ref world.Velocities[index];
            if (body.InverseMass == 0)
            {
                continue;
            }

            if (body.IsCarried && IsSlow(body.Linear, body.Angular) && IsSlow(velocity.Linear, velocity.Angular))
            {
                body.Linear = body.Angular = Vector3.Zero;
                body.IsResting = true;
                body.IsUnmoved = velocity.Linear == Vector3.Zero && velocity.Angular == Vector3.Zero;
            }

            (velocity.Linear, velocity.Angular) = (body.Linear, body.Angular);
        }
    }

    private static bool IsSlow(Vector3 speed, Vector3 spin) =>
        speed.LengthSquared() < RestingSpeed * RestingSpeed && spin.LengthSquared() < RestingSpin * RestingSpin;

    private Span<ContactRow> PointsOf(in Contact contact) => rows.AsSpan(contact.FirstRow, contact.PointCount);

    /// <param name="BodyA">The body that the normal pushes.</param>
    /// <param name="BodyB">The other one; the number behind the last dynamic body for all that is static.</param>
    /// <param name="FirstRow">Where its rows begin: the points, two directions of friction and the friction against turning.</param>
    /// <param name="PointCount">How many points it has.</param>
    /// <param name="Friction">The share of the load that friction can hold.</param>
    /// <param name="Radius">How far from their middle the points lie.</param>
    private readonly record struct Contact(int BodyA, int BodyB, int FirstRow, int PointCount, float Friction, float Radius)
    {
        internal const int FrictionRows = 3;
        internal const int MaxRows = ContactSet.MaxPoints + FrictionRows;
    }
}
