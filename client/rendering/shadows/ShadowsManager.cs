using System.Runtime.CompilerServices;
using Zell.Engine;

namespace Zell.Clankers.Rendering;

/// <summary>Says which of the marked objects cast shadows: those taller than a minimum that the quality settings choose.</summary>
public sealed class ShadowsManager
{
    private static readonly ConditionalWeakTable<Runtime, ShadowsManager> Managers = [];

    private readonly List<ShadowCaster> shadowCasters = [];
    private float minimumHeight;

    /// <summary>The one of the engine that runs on this thread.</summary>
    public static ShadowsManager instance => Managers.GetValue(Runtime.Current, _ => new ShadowsManager());

    public float minimumHeightToCastShadow
    {
        get => minimumHeight;
        set
        {
            minimumHeight = value;
            ConfigureShadowCasters(0, shadowCasters.Count);
        }
    }

    public void RegisterShadowCaster(ShadowCaster caster)
    {
        shadowCasters.Add(caster);
        ConfigureShadowCasters(shadowCasters.Count - 1, 1);
    }

    public void UnregisterShadowCaster(ShadowCaster caster) => shadowCasters.Remove(caster);

    public void ConfigureShadowCasters(int first, int count)
    {
        var end = Math.Min(first + count, shadowCasters.Count);
        for (var i = first; i < end; i++)
        {
            shadowCasters[i].SetCastingShadowsEnabled(shadowCasters[i].size.Y > minimumHeight);
        }
    }
}
