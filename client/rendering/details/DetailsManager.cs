using System.Runtime.CompilerServices;
using Zell.Engine;

namespace Zell.Clankers.Rendering;

/// <summary>How much there is of what is only there to look at.</summary>
public sealed class DetailsManager
{
    private static readonly ConditionalWeakTable<Runtime, DetailsManager> Managers = [];

    private readonly List<SmallDetail> smallDetails = [];
    private bool areVisible = true;

    /// <summary>The one of the engine that runs on this thread.</summary>
    public static DetailsManager instance => Managers.GetValue(Runtime.Current, _ => new DetailsManager());

    /// <summary>The share of an effect's puffs and sparks that is drawn, evenly over all of it.</summary>
    public float maxParticlesMultiplier { get; set; } = 1;

    /// <summary>Holds for those of later levels, too.</summary>
    public bool smallDetailsVisible
    {
        get => areVisible;
        set
        {
            areVisible = value;
            foreach (var detail in smallDetails)
            {
                detail.SetVisible(value);
            }
        }
    }

    public void RegisterSmallDetail(SmallDetail detail)
    {
        smallDetails.Add(detail);
        detail.SetVisible(areVisible);
    }

    public void UnregisterSmallDetail(SmallDetail detail) => smallDetails.Remove(detail);
}
