using Zell.Engine.Content;

namespace Zell.Clankers.Rendering;

/// <summary>What a volume sets; several volumes may share one.</summary>
public sealed class VolumeProfile : DataAsset
{
    public List<VolumeComponent> Components { get; set; } = [];

    /// <summary>The component of exactly that class.</summary>
    public T? Find<T>()
        where T : VolumeComponent
    {
        foreach (var component in Components)
        {
            if (component.GetType() == typeof(T))
            {
                return (T)component;
            }
        }

        return null;
    }
}
