using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>What the volumes around a camera add up to: one blended value of each component.</summary>
public sealed class VolumeStack
{
    private readonly Dictionary<Type, Blended> blended = [];

    private sealed class Blended(VolumeComponent value, VolumeComponent defaults)
    {
        public VolumeComponent Value { get; } = value;

        public VolumeComponent Defaults { get; } = defaults;

        public bool IsFelt { get; set; }
    }

    /// <summary>Whether a volume in reach has the component, and its values do something.</summary>
    public bool IsActive<T>()
        where T : VolumeComponent => blended.TryGetValue(typeof(T), out var at) && at.IsFelt && at.Value.IsActive();

    /// <summary>The blended component, if it is active.</summary>
    public T? Find<T>()
        where T : VolumeComponent => IsActive<T>() ? (T)blended[typeof(T)].Value : null;

    /// <summary>Adds all active components of a kind, always in the same order.</summary>
    public void FindAll<T>(List<T> found)
        where T : VolumeComponent
    {
        foreach (var at in blended.Values)
        {
            if (at is { IsFelt: true, Value: T component } && component.IsActive())
            {
                found.Add(component);
            }
        }
    }

    /// <summary>Blends anew for a camera at a place that listens to volumes on some layers.</summary>
    /// <param name="volumes">Sorted by priority, the highest last.</param>
    internal void Update(IReadOnlyList<Volume> volumes, Vector3 place, int layers)
    {
        foreach (var at in blended.Values)
        {
            at.IsFelt = false;
            for (var i = 0; i < at.Value.Parameters.Length; i++)
            {
                at.Value.Parameters[i].Take(at.Defaults.Parameters[i]);
            }
        }

        for (var i = 0; i < volumes.Count; i++)
        {
            var volume = volumes[i];
            var isHeard = (1 << volume.Owner.Layer & layers) != 0;
            if (isHeard && volume.Profile is not null && volume.WeightAt(place) is > 0 and var weight)
            {
                Add(volume.Profile, weight);
            }
        }
    }

    private void Add(VolumeProfile profile, float weight)
    {
        for (var i = 0; i < profile.Components.Count; i++)
        {
            var component = profile.Components[i];
            if (!component.Active)
            {
                continue;
            }

            var at = Slot(component.GetType());
            at.IsFelt = true;
            for (var p = 0; p < component.Parameters.Length; p++)
            {
                if (component.Parameters[p].IsOverridden)
                {
                    at.Value.Parameters[p].Approach(component.Parameters[p], weight);
                }
            }
        }
    }

    private static VolumeComponent Create(Type type) => (VolumeComponent)Activator.CreateInstance(type)!;

    private Blended Slot(Type type)
    {
        if (!blended.TryGetValue(type, out var at))
        {
            blended[type] = at = new Blended(Create(type), Create(type));
        }

        return at;
    }
}
