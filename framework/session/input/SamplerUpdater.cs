using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>The samplers of one type of input.</summary>
internal abstract class SamplerUpdater
{
    public abstract void Update();

    public abstract void Unregister(Entity playerEntity);
}

/// <inheritdoc cref="SamplerUpdater"/>
internal sealed class SamplerUpdater<T>(EntityManager entities) : SamplerUpdater where T : struct, IComponent
{
    private readonly Dictionary<Entity, IHcPlayerInputSampler<T>> samplers = [];
    private readonly Query allPlayersWithInputQuery = entities.Query<HcSimulationPlayer, T>();

    public void Register(Entity playerEntity, IHcPlayerInputSampler<T> sampler) => samplers[playerEntity] = sampler;

    public override void Unregister(Entity playerEntity)
    {
        if (samplers.Remove(playerEntity))
        {
            entities.Remove<T>(playerEntity);
        }
    }

    public override void Update()
    {
        foreach (var player in allPlayersWithInputQuery.CopyEntities())
        {
            if (samplers.TryGetValue(player, out var sampler))
            {
                var input = sampler.SampleInput();
                entities.Write<T>(player) = input;
            }
        }
    }
}
