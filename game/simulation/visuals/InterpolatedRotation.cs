using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>How an entity is seen turned: between the last two ticks that a frame has seen.</summary>
public struct InterpolatedRotation : IComponent
{
    public Quaternion previous;

    public Quaternion target;

    /// <summary>Not of length 1.</summary>
    public Quaternion interpolated;

    /// <inheritdoc cref="InterpolatedTranslation.hasStarted"/>
    public bool hasStarted;
}

public sealed class InterpolatedRotationAuthoring : Authoring
{
    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        var rotation = entities.Read<Rotation>(entity).Value;
        entities.Add(entity, new InterpolatedRotation { previous = rotation, target = rotation, interpolated = rotation });
    }
}

/// <summary>Shows both the place and the turn of an entity between ticks.</summary>
public sealed class InterpolatedTransformAuthoring : Authoring
{
    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        new InterpolatedPositionAuthoring().Convert(entity, entities, context);
        new InterpolatedRotationAuthoring().Convert(entity, entities, context);
    }
}
