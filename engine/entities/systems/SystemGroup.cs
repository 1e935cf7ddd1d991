using Zell.Engine.Diagnostics;

namespace Zell.Engine.Entities;

/// <summary>A system that runs other systems, its members, in their order.</summary>
public class SystemGroup(World world) : EntitySystem(world)
{
    private readonly List<EntitySystem> members = [];
    private readonly HashSet<EntitySystem> failing = [];
    private EntitySystem[]? sorted;

    /// <summary>The members in the order in which they run.</summary>
    public IReadOnlyList<EntitySystem> Members => Sorted;

    private EntitySystem[] Sorted => sorted ??= [.. Sort(members)];

    public void Add(EntitySystem system)
    {
        if (!members.Contains(system))
        {
            Admit(system);
            members.Add(system);
            system.Groups.Add(this);
            sorted = null;
        }
    }

    public void Remove(EntitySystem system)
    {
        if (members.Remove(system))
        {
            system.Groups.Remove(this);
            failing.Remove(system);
            sorted = null;
        }
    }

    protected override void OnUpdate() => UpdateMembers();

    /// <summary>Runs every member once. One that throws is logged, once for as long as it keeps failing; the others still run.</summary>
    protected void UpdateMembers()
    {
        foreach (var member in Sorted)
        {
            try
            {
                member.Update();
                if (failing.Count > 0)
                {
                    failing.Remove(member);
                }
            }
            catch (Exception exception)
            {
                if (failing.Add(member))
                {
                    EngineLog.Uncaught($"{member} of {World} failed.", exception);
                }
            }
        }
    }

    /// <summary>Throws if the group can't take a system.</summary>
    protected virtual void Admit(EntitySystem system)
    {
    }

    /// <summary>Puts members in order: by their declarations, and by the world's published order where those say nothing.</summary>
    protected virtual IEnumerable<EntitySystem> Sort(IReadOnlyList<EntitySystem> members) => SystemOrder.Sort(members);
}

/// <summary>The root group that runs at the end of a frame's initialisation.</summary>
public sealed class InitialisationGroup(World world) : SystemGroup(world);

/// <summary>The root group of everything that simulates.</summary>
public sealed class SimulationGroup(World world) : SystemGroup(world);

/// <summary>The root group that runs when everybody has seen the frame's changes.</summary>
public sealed class PresentationGroup(World world) : SystemGroup(world);
