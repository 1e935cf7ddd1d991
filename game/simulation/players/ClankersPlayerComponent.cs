using System.Text.Json.Serialization;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Whether a player is ready to play. It travels as a byte, and only 1 means yes.</summary>
public struct ClankersPlayerComponent : IComponent
{
    public byte ready;

    [JsonIgnore]
    public bool IsReady
    {
        readonly get => ready == 1;
        set => ready = value ? (byte)1 : (byte)0;
    }
}

public sealed class ClankersPlayerComponentAuthoring : Authoring
{
    public byte ready;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context) =>
        entities.Add(entity, new ClankersPlayerComponent { ready = ready });
}
