/*
 * Gives engineers text commands and buttons to list, inspect and switch profiles, and to fake
 * processor load. The constructor sorts the configuration's scaling groups by type into a
 * ScalingGroupsByType and then registers the object with the debug members; Dispose takes it out
 * again. Commands that take a name look it up first and return a sentence when nothing matches, so
 * the profile manager is touched only after the checks have passed.
 */
using System.Text;
using Zell.Debugging;

namespace Zell.Clankers.Quality;

/// <summary>What engineers ask the profiles, by button or by text. Each answers in words; a wrong name changes nothing.</summary>
public sealed class ProfileManagerCommands : IDisposable
{
    /// <summary>
    /// QualityPanel puts its buttons under this path too, so a change here moves them as well.
    /// </summary>
    internal const string GroupPath = "/Performance Profiles";

    private readonly ProfileManager profileManager;
    private readonly ScalingGroupsByType scalingGroupsByType = new();

    public ProfileManagerCommands(ProfileManager manager)
    {
        profileManager = manager;
        // Sorted once, so groups that join the configuration later are unknown to the commands.
        // Without a configuration the index stays empty and each type name is refused.
        foreach (var group in manager.config?.scalingGroups ?? [])
        {
            scalingGroupsByType.Add(group);
        }

        DebugMembers.Current.Add(this);
    }

    [CMDLabel("Profile In Use", 14, GroupPath)]
    public string? profileInUse => profileManager.profileInUse?.Name;

    public void Dispose() => DebugMembers.Current.Remove(this);

    /// <summary>
    /// One name per line in configuration order, and empty text without a configuration.
    /// </summary>
    [CMDButton("List Profiles", 143, GroupPath)]
    [CMDCommand("List all performance profile names available in the configuration")]
    public string ListPerformanceProfiles() => string.Concat(profileManager.config?.profiles.Select(profile => profile.Name + "\n") ?? []);

    [CMDButton("List Scaling Groups", 143, GroupPath)]
    [CMDCommand("List all scaling group names by type available in the configuration")]
    public string ListScalingGroups() => scalingGroupsByType.ToString();

    [CMDCommand("Sets the profile given in use")]
    public string SetProfileInUse(string name)
    {
        // The name must match exactly, case included; if two profiles share it, the first in the
        // configuration is taken.
        if (profileManager.config?.GetProfileByName(name) is not { } profile)
        {
            return $"Profile {name} does not exist";
        }

        profileManager.profileInUse = profile;
        return $"Profile {name} successfully applied";
    }

    [CMDButton("Set Profile From Config", 143, GroupPath)]
    [CMDCommand("Sets the profile from the configuration")]
    public string SetProfileInUseFromConfiguration()
    {
        profileManager.SetProfileFromConfiguration();
        // Reads the name after the call, so the answer tells which profile is in use now.
        return $"Profile {profileInUse} successfully applied";
    }

    [CMDCommand("Prints all relevant information about the given profile name")]
    public string PrintPerformanceProfileInfo(string name)
    {
        if (profileManager.config?.GetProfileByName(name) is not { } profile)
        {
            return $"Profile {name} does not exist\n";
        }

        var text = new StringBuilder($"Profile: {name}\n");
        text.Append(profile.baseProfile is { } parent ? $"Base Profile: {parent.Name}\n" : "No Base Profile\n").Append("Scaling Groups:\n");
        // Goes through this profile's own list and does not follow baseProfile.
        foreach (var group in profile.scalingGroups)
        {
            text.Append($"\t{group.GetType().Name}: {group.Name}\n");
        }

        return text.ToString();
    }

    /// <summary>Replaces the group of that type in the profile in use, until the program ends.</summary>
    [CMDCommand("Sets the given scaling group to the profile in use")]
    public string SetScalingGroup(string typeName, string groupName)
    {
        // The bare class name is wanted here, such as GeneralScalingGroup, without its namespace.
        // All three checks come before the first change, so a refusal leaves the profile as it
        // was.
        if (scalingGroupsByType.GetScalingGroupsByTypeName(typeName) is not { } groups)
        {
            return $"There is no scaling group of type: {typeName}";
        }

        if (groups.Find(group => group.Name == groupName) is not { } wanted)
        {
            return $"There is no scaling group of type {typeName} and name {groupName}";
        }

        if (profileManager.profileInUse is not { } profile)
        {
            return "There is no profile in use";
        }

        profile.SetScalingGroup(wanted);
        // Needed after the swap so that the manager applies the profile with its new group.
        profileManager.ApplyProfileInUse();
        return $"Successfully set scaling group {groupName} of type {typeName}";
    }

    [CMDCommand("Gets the condition name that is applied for this device")]
    public string GetConditionForDevice() =>
        profileManager.GetConditionMetForDevice()?.Name ?? "No condition has been met for the current device";

    /// <summary>Adds a step to the load of a processor, as if it had been measured.</summary>
    [CMDCommand("Notifies a Device Condition Change")]
    public string NotifyMobileConditionChange(string processorName, string statusName)
    {
        // TryParse also accepts numbers and would let 99 through as a processor that does not
        // exist; IsDefined stops that. Names are case sensitive, so "cpu" is refused.
        if (!Enum.TryParse<ProcessorType>(processorName, out var processor) || !Enum.IsDefined(processor))
        {
            return "Invalid Processor Type. Available types are:\nCPU\nGPU";
        }

        if (!Enum.TryParse<MobileStatus>(statusName, out var status) || !Enum.IsDefined(status))
        {
            return "Invalid Mobile Status. Available types are:" + string.Concat(Enum.GetNames<MobileStatus>().Select(known => "\n" + known));
        }

        // The number behind the status is passed as the step, in the place where QualityPanel
        // passes -1 or 1.
        profileManager.ChangeMobileStatus(processor, (int)status);
        return $"{processorName} status changed to {statusName}";
    }
}

/// <summary>Groups of values by what they are about.</summary>
public sealed class ScalingGroupsByType
{
    /// <summary>
    /// A list rather than a dictionary, so types come out in the order in which they first
    /// appeared.
    /// </summary>
    private readonly List<(Type Type, List<ScalingGroup> Groups)> scalingGroupsByType = [];

    public void Add(ScalingGroup? group)
    {
        if (group is null)
        {
            return;
        }

        // Compares the exact runtime type: a class derived from a known group type gets an entry
        // of its own.
        var place = scalingGroupsByType.FindIndex(known => known.Type == group.GetType());
        if (place < 0)
        {
            scalingGroupsByType.Add((group.GetType(), [group]));
        }
        else
        {
            scalingGroupsByType[place].Groups.Add(group);
        }
    }

    /// <summary>
    /// When nothing matches, Find returns a default tuple whose Groups is null, and SetScalingGroup
    /// relies on that null to report an unknown type.
    /// </summary>
    public List<ScalingGroup>? GetScalingGroupsByTypeName(string typeName) =>
        scalingGroupsByType.Find(known => known.Type.Name == typeName).Groups;

    /// <summary>
    /// A type with two groups gives three lines: the type name with a colon, then each group name
    /// after a tab.
    /// </summary>
    public override string ToString() => string.Concat(
        scalingGroupsByType.Select(known => $"{known.Type.Name}:\n{string.Concat(known.Groups.Select(group => $"\t{group.Name}\n"))}"));
}
