/*
 * Holds a drop zone's coin count, which CoinDropZoneScoreSystem raises and
 * VorazAreVudeGamemodeSystem compares; authoring can bake in a starting value.
 */
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>The coins that a drop zone has received.</summary>
public struct ScoreComponent : IComponent
{
    public int Value;
}

public sealed class ScoreComponentAuthoring : Authoring
{
    public int Value;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new ScoreComponent { Value = Value });
}
