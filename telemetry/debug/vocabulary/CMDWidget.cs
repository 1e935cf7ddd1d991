using System.Reflection;

namespace Zell.Debugging;

/// <summary>Marks a member that developers find in their menu while its object is registered with <see cref="DebugMembers"/>.</summary>
/// <param name="order">Its place in the group; equal ones stand as declared.</param>
/// <param name="absolutePath">The group, with those around it: "/Quality/Shadows".</param>
/// <param name="isVisibleFunc">The name of a boolean member that decides whether it is shown.</param>
/// <param name="context">What it belongs to.</param>
[AttributeUsage(AttributeTargets.Method | AttributeTargets.Property | AttributeTargets.Field)]
public abstract class CMDWidget(int order, string? absolutePath, string? isVisibleFunc, string? context) : Attribute
{
    private const BindingFlags AnyMember = BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic
        | BindingFlags.GetField | BindingFlags.GetProperty | BindingFlags.InvokeMethod;

    /// <summary>The object whose member it is.</summary>
    public virtual object? ObjectInstance { get; set; }

    public int ShowOrder { get; } = order;

    public string AbsolutePath { get; } = absolutePath ?? "";

    public string[] ParentGroups { get; } = BreakIntoGroups(absolutePath);

    public string? Context { get; } = context;

    public string? isVisibleFunction { get; } = isVisibleFunc;

    internal bool IsShown => isVisibleFunction is not { } name || ObjectInstance?.GetType().InvokeMember(name, AnyMember, null, ObjectInstance, null) is true;

    /// <summary>All groups on the way to one: "/A/B" gives "/A" and "/A/B".</summary>
    public static string[] BreakIntoGroups(string? path)
    {
        if (string.IsNullOrEmpty(path))
        {
            return [];
        }

        var groups = new List<string>();
        for (var end = path.IndexOf('/', 1); end > 0; end = path.IndexOf('/', end + 1))
        {
            groups.Add(path[..end]);
        }

        return [.. groups, path];
    }
}
