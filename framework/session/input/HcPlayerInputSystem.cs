using Zell.Engine.Entities;

namespace Zell.Halcyon.Session;

/// <summary>Asks the players' samplers at the start of each fixed step and writes what they say onto the player entities.</summary>
[UpdateIn<HcFixedStepGroup>, UpdateAlways]
public sealed class HcPlayerInputSystem(World world) : EntitySystem(world)
{
    private readonly OrderedDictionary<Type, ISamplerUpdater> inputSamplerUpdaters = [];

    /// <summary>Makes the sampler the source of the player's T, and gives the player a T.</summary>
    public void SetInputSampler<T>(Entity playerEntity, IHcPlayerInputSampler<T> sampler) where T : struct, IComponent
    {
        if (!inputSamplerUpdaters.TryGetValue(typeof(T), out var updater))
        {
            updater = new SamplerUpdater<T>(Entities);
            inputSamplerUpdaters.Add(typeof(T), updater);
        }

        ((SamplerUpdater<T>)updater).RegisterInputSampler(playerEntity, sampler);
        Entities.Add<T>(playerEntity);
    }

    /// <summary>Takes the sampler of T and the T from the player.</summary>
    public void RemoveInputSampler<T>(Entity playerEntity) where T : struct, IComponent
    {
        inputSamplerUpdaters.GetValueOrDefault(typeof(T))?.UnregisterInputSamplerFor(playerEntity);
        Entities.Remove<T>(playerEntity);
    }

    /// <summary>Takes all samplers from the player, and the components that they filled.</summary>
    public void RemoveAllInputSamplers(Entity playerEntity)
    {
        foreach (var updater in inputSamplerUpdaters.Values)
        {
            updater.UnregisterInputSamplerFor(playerEntity);
        }
    }

    protected override void OnUpdate()
    {
        for (var index = 0; index < inputSamplerUpdaters.Count; index++)
        {
            inputSamplerUpdaters.GetAt(index).Value.Update();
        }
    }
}
