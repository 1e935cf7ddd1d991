using Zell.Engine.Content;

namespace Zell.Clankers.Quality;

/// <summary>How good the picture is on some kind of machine. It says only what differs from the profile that it builds on.</summary>
public sealed class Profile : DataAsset
{
    public Profile? baseProfile { get; set; }

    public List<ScalingGroup> scalingGroups { get; set; } = [];

    /// <summary>Its own group of exactly that class.</summary>
    public ScalingGroup? Find(Type type) => scalingGroups.Find(group => group.GetType() == type);

    /// <summary>The nearest group of each class along the chain, the general one first.</summary>
    public List<ScalingGroup> GetScalingGroupsRecursively()
    {
        var all = new List<ScalingGroup>();
        for (var at = this; at is not null; at = at.baseProfile)
        {
            foreach (var group in at.scalingGroups)
            {
                if (!all.Exists(known => known.GetType() == group.GetType()))
                {
                    all.Insert(group is GeneralScalingGroup ? 0 : all.Count, group);
                }
            }
        }

        return all;
    }

    public void SetScalingGroup(ScalingGroup group)
    {
        var place = scalingGroups.FindIndex(known => known.GetType() == group.GetType());
        if (place >= 0)
        {
            scalingGroups[place] = group;
        }
        else
        {
            scalingGroups.Insert(group is GeneralScalingGroup ? 0 : scalingGroups.Count, group);
        }
    }

    /// <summary>Whether it builds on the other one, or is that one.</summary>
    public bool BuildsOn(Profile other)
    {
        for (var at = this; at is not null; at = at.baseProfile)
        {
            if (at == other)
            {
                return true;
            }
        }

        return false;
    }
}

/// <summary>What the adjustment lays over the profile in use while the machine is slow.</summary>
public sealed class ActionGroup : DataAsset
{
    public List<ScalingGroup> scalingGroups { get; set; } = [];

    public ScalingGroup? Find(Type type) => scalingGroups.Find(group => group.GetType() == type);

    /// <summary>Takes copies, so that the other one stays as its author wrote it.</summary>
    public void Merge(ActionGroup? other)
    {
        foreach (var group in other?.scalingGroups ?? [])
        {
            if (Find(group.GetType()) is { } own)
            {
                own.Union(group, setsToo: true);
            }
            else
            {
                own = (ScalingGroup)Activator.CreateInstance(group.GetType())!;
                own.Union(group, setsToo: true);
                scalingGroups.Add(own);
            }
        }
    }
}
