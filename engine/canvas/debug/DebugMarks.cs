using System.Collections.Concurrent;
using System.Reflection;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>Draws a number of a behaviour as a graph, for as long as the behaviour is there.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class DebugGUIGraphAttribute(
    float min = 0, float max = 1, float r = 1, float g = 1, float b = 1, int group = 0, bool autoScale = true) : Attribute
{
    public float min { get; } = min;

    public float max { get; } = max;

    public Color color { get; } = new(r, g, b, 1);

    public int group { get; } = group;

    public bool autoScale { get; } = autoScale;
}

/// <summary>Writes a member of a behaviour on the screen, for as long as the behaviour is there.</summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property)]
public sealed class DebugGUIPrintAttribute : Attribute;

/// <summary>A marked member of a living behaviour; the key of its graph.</summary>
internal sealed class AttributeKey(Scenes.Behaviour owner, MemberInfo memberInfo)
{
    private static readonly ConcurrentDictionary<Type, MemberInfo[]> Marked = new();

    internal Scenes.Behaviour Owner => owner;

    internal string Name => memberInfo.Name;

    internal DebugGUIGraphAttribute? Graph { get; } = memberInfo.GetCustomAttribute<DebugGUIGraphAttribute>();

    internal object? Value => (memberInfo as FieldInfo)?.GetValue(owner) ?? (memberInfo as PropertyInfo)?.GetValue(owner);

    /// <summary>The marked members of a class, with those of its bases.</summary>
    internal static MemberInfo[] Of(Type type) => Marked.GetOrAdd(type, static type =>
    [
        .. type.GetMembers(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic)
            .Where(member => member.IsDefined(typeof(DebugGUIGraphAttribute)) || member.IsDefined(typeof(DebugGUIPrintAttribute))),
    ]);
}
