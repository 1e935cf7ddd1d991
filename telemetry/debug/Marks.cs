namespace Zell.Debugging;

/// <summary>Marks a member that developers find in their menu while its object is registered with <see cref="DebugMembers"/>.</summary>
/// <param name="label">What stands there; else the member's name.</param>
/// <param name="order">Its place in the group; equal ones stand as declared.</param>
/// <param name="groupPath">The group, with those around it: "/Quality/Shadows".</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public abstract class CMDWidget(string? label, int order, string? groupPath) : Attribute
{
    public string? Label { get; } = label;

    public int ShowOrder { get; } = order;

    public string AbsolutePath { get; } = groupPath ?? "";
}

/// <summary>A method without parameters, as a button.</summary>
public sealed class CMDButton(string? displayText = null, int order = 0, string? groupPath = null) : CMDWidget(displayText, order, groupPath);

/// <summary>A value to read.</summary>
public sealed class CMDLabel(string? label = null, int order = 0, string? groupPath = null) : CMDWidget(label, order, groupPath);

/// <summary>A boolean to switch.</summary>
public sealed class CMDToggle(string? label = null, int order = 0, string? groupPath = null) : CMDWidget(label, order, groupPath);

/// <summary>One of the values of an enumeration.</summary>
public sealed class CMDDropdown(string? label = null, int order = 0, string? groupPath = null) : CMDWidget(label, order, groupPath);
