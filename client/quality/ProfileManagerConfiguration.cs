using Zell.Clankers.Rendering;
using Zell.Engine.Content;

namespace Zell.Clankers.Quality;

/// <summary>All profiles, and which machine gets which.</summary>
public sealed class ProfileManagerConfiguration : DataAsset
{
    /// <summary>Raising it forgets how far players' machines were adjusted.</summary>
    public int version { get; set; }

    public List<Profile> profiles { get; set; } = [];

    /// <summary>What engineers may put into a profile instead of its own, to compare.</summary>
    public List<ScalingGroup> scalingGroups { get; set; } = [];

    /// <summary>The first that holds wins.</summary>
    public List<ProfileCondition> profileConditions { get; set; } = [];

    /// <summary>Without it quality stays as chosen.</summary>
    public ActionGroupsConfiguration? actionGroupsConfiguration { get; set; }

    public Profile? GetProfileByName(string name) => profiles.Find(profile => profile.Name == name);
}

/// <summary>What a scene has for profiles to switch.</summary>
public sealed class ProfileManagerSceneConfiguration : DataAsset
{
    public int version { get; set; }

    public List<VolumeProfile> volumeProfiles { get; set; } = [];

    /// <summary>Tried before those of the game.</summary>
    public List<ProfileCondition> profileConditions { get; set; } = [];
}

/// <summary>When quality is lowered or raised, and by what.</summary>
public sealed class ActionGroupsConfiguration : DataAsset
{
    /// <summary>A state must last longer than so many frames.</summary>
    public int framesToTolerate { get; set; } = 60;

    /// <summary>So far below the budget, as a part of it, a frame must take to raise quality.</summary>
    public float percentageToIncreaseQuality { get; set; } = 0.3f;

    /// <summary>So far above the budget to lower it.</summary>
    public float percentageToDecreaseQuality { get; set; } = 0.1f;

    public int maxQualityStepsPerChange { get; set; } = 3;

    /// <summary>For fair, serious and critical load.</summary>
    public List<ActionGroup> CpuActionGroups { get; set; } = [];

    public List<ActionGroup> GpuActionGroups { get; set; } = [];

    public ActionGroup? GetActionGroup(ProcessorType processor, MobileStatus status)
    {
        var groups = processor == ProcessorType.CPU ? CpuActionGroups : GpuActionGroups;
        return status > MobileStatus.InBudget && (int)status <= groups.Count ? groups[(int)status - 1] : null;
    }
}
