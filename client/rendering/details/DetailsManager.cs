using System.Runtime.CompilerServices;
using Zell.Engine;

namespace Zell.Clankers.Rendering;

/// <summary>How much there is of what is only there to look at.</summary>
public sealed class DetailsManager
{
    private static readonly ConditionalWeakTable<Runtime, DetailsManager> Managers = [];

    /// <summary>The one of the engine that runs on this thread.</summary>
    public static DetailsManager instance => Managers.GetValue(Runtime.Current, _ => new DetailsManager());

    /// <summary>The share of an effect's puffs and sparks that is drawn, evenly over all of it.</summary>
    public float maxParticlesMultiplier { get; set; } = 1;
}
