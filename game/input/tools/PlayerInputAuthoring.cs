using Zell.Engine.Entities;

namespace Zell.Clankers.Input;

/// <summary>Lets an entity be driven.</summary>
public sealed class PlayerInputAuthoring : Authoring
{
    public bool isLocalPlayer;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        entities.Add<PlayerInputComponent>(entity);
        if (isLocalPlayer)
        {
            entities.Add<LocalPlayerFlag>(entity);
        }
    }
}

/// <summary>Lets an entity be driven by one of several players at the same machine.</summary>
public sealed class MultiPlayerInputAuthoring : Authoring
{
    public int localPlayerId;

    public override void Convert(Entity entity, EntityManager entities, IBakeContext context)
    {
        entities.Add<PlayerInputComponent>(entity);
        entities.Add(entity, new LocalPlayerIdComponent { Value = localPlayerId });
    }
}
