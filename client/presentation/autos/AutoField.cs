/*
 * While active, each late update looks up the objects with the tag and shifts those nearer than
 * fieldDistance along the line to this one. The subclasses give only the sign, through Way.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;

namespace Zell.Autos;

/// <summary>Moves everything near that carries a tag.</summary>
public abstract class AutoField : AutoBehaviour
{
    public float maxForce = 1;

    public float fieldDistance = 1;

    public string targetTag = "";

    private float sqrFieldDistance;

    /// <summary>1 towards it, -1 away from it.</summary>
    protected abstract float Way { get; }

    /// <summary>
    /// Taken once at the start; the force below reads fieldDistance itself.
    /// </summary>
    protected override void OnStart() => sqrFieldDistance = fieldDistance * fieldDistance;

    protected override void OnLateUpdate()
    {
        if (!active)
        {
            return;
        }

        foreach (var found in Runtime.Current.Scenes.FindAllByTag(targetTag))
        {
            var towards = Transform.Position - found.Transform.Position;
            if (towards.LengthSquared() < sqrFieldDistance)
            {
                // Strongest at the centre and weaker outwards: with fieldDistance 4 and maxForce 2
                // it is 4 at the centre, 3 at distance 2 and nearly 2 at the edge.
                var force = fieldDistance - (towards.Length() * maxForce / fieldDistance);
                found.Transform.Position += Vectors.Normalize(towards) * (Way * force * Runtime.Current.Time.DeltaTime);
            }
        }
    }
}

public sealed class AutoAttract : AutoField
{
    protected override float Way => 1;
}

public sealed class AutoRepel : AutoField
{
    protected override float Way => -1;
}
