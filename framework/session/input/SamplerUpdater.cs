/*
 * Feeds sampled input into the world, one updater for each input type T. Registration only fills a
 * dictionary; Update goes through the players whose entity carries T and writes that component
 * from the sampler found for them. A player therefore needs both the component and a sampler.
 */
using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>The samplers of one type of input.</summary>
internal interface ISamplerUpdater
{
    void Update();

    void UnregisterInputSamplerFor(Entity playerEntity);
}

/// <inheritdoc cref="ISamplerUpdater"/>
internal sealed class SamplerUpdater<T>(EntityManager entities) : ISamplerUpdater where T : struct, IComponent
{
    private readonly Dictionary<Entity, IHcPlayerInputSampler<T>> samplers = [];
    private readonly Query allPlayersWithInputQuery = HcSimulationPlayer.GetAllPlayersWithInputQuery<T>(entities);

    public void RegisterInputSampler(Entity playerEntity, IHcPlayerInputSampler<T> sampler) => samplers[playerEntity] = sampler;

    public void UnregisterInputSamplerFor(Entity playerEntity)
    {
        if (samplers.Remove(playerEntity))
        {
            // Reached only if a sampler was registered, so input that came another way stays.
            entities.Remove<T>(playerEntity);
        }
    }

    public void Update()
    {
        foreach (var player in allPlayersWithInputQuery.CopyEntities())
        {
            // Players without a sampler keep the T that they have.
            if (samplers.TryGetValue(player, out var sampler))
            {
                var input = sampler.SampleInput();
                entities.Write<T>(player) = input;
            }
        }
    }
}
