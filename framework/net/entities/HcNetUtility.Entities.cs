using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

public static partial class HcNetUtility
{
    /// <summary>Records the creation of a replicated entity of the kind that T marks.</summary>
    public static Entity CreateNetworkEntity<T>(Commands commands) where T : struct, IComponent
    {
        var entity = commands.Create();
        commands.Add<T>(entity);
        commands.Add(entity, HcNetEntity.Unresolved);
        return entity;
    }

    /// <summary>Creates a replicated entity of the kind that T marks.</summary>
    public static Entity CreateNetworkEntity<T>(EntityManager entities) where T : struct, IComponent
    {
        var entity = entities.Create();
        entities.Add<T>(entity);
        entities.Add(entity, HcNetEntity.Unresolved);
        return entity;
    }

    /// <summary>As <see cref="CreateNetworkEntity{T}(Commands)"/>, for an entity that clients compute ahead of the server.</summary>
    public static Entity CreatePredictedNetworkEntity<T>(Commands commands) where T : struct, IComponent
    {
        var entity = CreateNetworkEntity<T>(commands);
        commands.Add<HcNetPredictedEntity>(entity);
        return entity;
    }

    /// <inheritdoc cref="CreatePredictedNetworkEntity{T}(Commands)"/>
    public static Entity CreatePredictedNetworkEntity<T>(EntityManager entities) where T : struct, IComponent
    {
        var entity = CreateNetworkEntity<T>(entities);
        entities.Add<HcNetPredictedEntity>(entity);
        return entity;
    }

    /// <summary>Gives a new entity the id under which the server knows it.</summary>
    public static void RegisterClientNetEntity(Commands commands, Entity entity, int netEntId) =>
        commands.Add(entity, new HcNetEntity(netEntId));
}
