using System.Reflection;
using System.Runtime.CompilerServices;
using Zell.Engine;

namespace Zell.Debugging;

/// <summary>The marked members of all objects that are registered with the running engine.</summary>
public sealed class DebugMembers
{
    private static readonly ConditionalWeakTable<Runtime, DebugMembers> Engines = [];

    private readonly List<DebugMember> members = [];

    public static DebugMembers Current => Engines.GetOrCreateValue(Runtime.Current);

    /// <summary>By group, and in each by their order.</summary>
    public IEnumerable<IGrouping<string, DebugMember>> Groups => members
        .OrderBy(member => member.Mark.ShowOrder).GroupBy(member => member.Mark.AbsolutePath).OrderBy(group => group.Key, StringComparer.Ordinal);

    /// <summary>Shows an object's marked members until it is removed.</summary>
    public void Add(object owner)
    {
        const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        foreach (var member in owner.GetType().GetMembers(Any).OrderBy(member => member.MetadataToken))
        {
            if (member.GetCustomAttribute<CMDWidget>() is { } mark)
            {
                members.Add(new DebugMember(owner, member, mark));
            }
        }
    }

    public void Remove(object owner) => members.RemoveAll(member => member.Owner == owner);
}
