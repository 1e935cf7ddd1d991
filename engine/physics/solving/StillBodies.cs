using System.Runtime.InteropServices;

namespace Zell.Engine.Physics;

/// <summary>
/// Most bodies of a level lie still, and a step that finds them exactly as the last one did would leave them there again. They are
/// left out of it, which makes steps several times faster. It is no memory that a restored world could miss: whatever differs by a
/// bit, or comes near something that does, is computed anew.
/// </summary>
internal sealed class StillBodies
{
    private Known[] known = [];
    private bool[] isStill = [];
    private int knownCount;
    private (StaticLevel? Level, float DeltaTime, PhysicsSettings Settings) circumstances;

    /// <summary>Whether the present step leaves the body out.</summary>
    internal bool this[int body] => isStill[body];

    /// <summary>Finds out whom the present step may leave out.</summary>
    /// <param name="world">The bodies as they are before the step.</param>
    /// <param name="reaches">Where each piece of a body comes in the step.</param>
    /// <param name="overlaps">All pairs of pieces whose reaches overlap.</param>
    /// <param name="deltaTime">The seconds of the step.</param>
    /// <param name="settings">The settings of the step.</param>
    internal void Recognise(
        PhysicsWorld world, ReadOnlySpan<Bounds> reaches, List<(int A, int B)> overlaps, float deltaTime, in PhysicsSettings settings)
    {
        if (known.Length < world.DynamicCount)
        {
            Array.Resize(ref known, world.DynamicCount * 2);
            isStill = new bool[known.Length];
        }

        if (circumstances != (world.Level, deltaTime, settings))
        {
            circumstances = (world.Level, deltaTime, settings);
            knownCount = 0;
        }

        for (var body = 0; body < world.DynamicCount; body++)
        {
            isStill[body] = body < knownCount && known[body].IsStill && known[body].Describes(world, body);
        }

        // Who has left his place may have carried others there.
        for (var body = 0; body < knownCount; body++)
        {
            if (known[body].IsStill && (body >= world.DynamicCount || !isStill[body]))
            {
                WakeAround(known[body].Reach, world, reaches);
            }
        }

        WakeNeighbours(world, overlaps);
    }

    /// <summary>Keeps what the step has left as it was, for the next one.</summary>
    internal void Remember(PhysicsWorld world, ReadOnlySpan<Bounds> reaches, CollisionFinder collisions, ContactSolver solver)
    {
        for (var body = 0; body < world.DynamicCount; body++)
        {
            isStill[body] |= solver.HasLeftAlone(body);
        }

        // Volumes tell of those in them in every step.
        foreach (var trigger in collisions.Triggers)
        {
            isStill[trigger.BodyA] = false;
            if (trigger.BodyB < world.DynamicCount)
            {
                isStill[trigger.BodyB] = false;
            }
        }

        WakeTouching(world, collisions.Sets);
        knownCount = world.DynamicCount;
        for (var body = 0; body < knownCount; body++)
        {
            known[body] = new Known(isStill[body], world.Bodies[body], world.Velocities[body], world.Motions[body], Bounds.Nothing);
        }

        for (var piece = 0; piece < world.Pieces.Length; piece++)
        {
            ref var owner = ref known[world.Pieces[piece].Body];
            owner = owner with { Reach = owner.Reach.Including(reaches[piece]) };
        }
    }

    private void WakeAround(in Bounds place, PhysicsWorld world, ReadOnlySpan<Bounds> reaches)
    {
        for (var piece = 0; piece < reaches.Length; piece++)
        {
            if (reaches[piece].Overlaps(place))
            {
                isStill[world.Pieces[piece].Body] = false;
            }
        }
    }

    private void WakeNeighbours(PhysicsWorld world, List<(int A, int B)> overlaps)
    {
        bool hasWoken;
        do
        {
            hasWoken = false;
            foreach (var (a, b) in CollectionsMarshal.AsSpan(overlaps))
            {
                hasWoken |= WakeBoth(world.Pieces[a].Body, world.Pieces[b].Body);
            }
        }
        while (hasWoken);
    }

    private void WakeTouching(PhysicsWorld world, ReadOnlySpan<ContactSet> contacts)
    {
        bool hasWoken;
        do
        {
            hasWoken = false;
            foreach (ref readonly var contact in contacts)
            {
                hasWoken |= contact.BodyB < world.DynamicCount && WakeBoth(contact.BodyA, contact.BodyB);
            }
        }
        while (hasWoken);
    }

    /// <summary>Nobody lies still beside somebody who does not.</summary>
    private bool WakeBoth(int a, int b)
    {
        if (isStill[a] == isStill[b])
        {
            return false;
        }

        isStill[a] = isStill[b] = false;
        return true;
    }

    /// <summary>A body as a step has left it.</summary>
    private readonly record struct Known(bool IsStill, RigidBody Body, BodyVelocity Velocity, BodyMotion Motion, Bounds Reach)
    {
        internal bool Describes(PhysicsWorld world, int body) =>
            Body.Pose == world.Bodies[body].Pose
            && ReferenceEquals(Body.Collider, world.Bodies[body].Collider)
            && Velocity == world.Velocities[body]
            && Motion == world.Motions[body];
    }
}
