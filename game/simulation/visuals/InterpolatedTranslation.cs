using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

/// <summary>Where an entity is seen: on the way between the last two ticks that a frame has seen.</summary>
public struct InterpolatedTranslation : IComponent
{
    public Vector3 previous;

    public Vector3 target;

    public Vector3 interpolated;

    /// <summary>Whether the values are those of ticks, and no longer those of the template.</summary>
    public bool hasStarted;
}

public sealed class InterpolatedPositionAuthoring : Authoring
{
    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        var position = entities.Read<Translation>(entity).Value;
        entities.Add(entity, new InterpolatedTranslation { previous = position, target = position, interpolated = position });
    }
}
