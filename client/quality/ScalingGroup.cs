using System.Reflection;
using Zell.Clankers.Rendering;
using Zell.Engine.Content;

namespace Zell.Clankers.Quality;

/// <summary>A value that the adjustment may lower while the processor has too much to do.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class CPUActionGroupValueAttribute : Attribute;

/// <summary>A value that the adjustment may lower while the graphics card has too much to do.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class GPUActionGroupValueAttribute : Attribute;

/// <summary>Values of the picture that belong together. Its values are its public fields.</summary>
public abstract class ScalingGroup : DataAsset
{
    /// <summary>In the order in which they are declared.</summary>
    public static FieldInfo[] GetScalingGroupParametersForType(Type type) =>
        [.. type.GetFields(BindingFlags.Public | BindingFlags.Instance).Where(field => field.FieldType.IsAssignableTo(typeof(ScalingGroupValue)))];

    /// <summary>Brings the values of a profile to whatever draws. What no profile sets stays as it is.</summary>
    internal virtual void Apply(in ValueSource from, IQualitySettings settings)
    {
    }

    /// <summary>The same for the volumes of a scene.</summary>
    internal virtual void Apply(in ValueSource from, VolumeProfile volume)
    {
    }

    /// <summary>Takes the lower one of each value that the adjustment may change.</summary>
    internal void Union(ScalingGroup other, bool setsToo = false)
    {
        if (other.GetType() != GetType())
        {
            return;
        }

        foreach (var field in GetScalingGroupParametersForType(GetType()))
        {
            if (field.IsDefined(typeof(CPUActionGroupValueAttribute)) || field.IsDefined(typeof(GPUActionGroupValueAttribute)))
            {
                ScalingGroupValue own = (ScalingGroupValue)field.GetValue(this)!, theirs = (ScalingGroupValue)field.GetValue(other)!;
                own.Union(theirs);
                own.overrideState |= setsToo && theirs.overrideState;
            }
        }
    }
}

/// <summary>Finds values: in a profile, then in those it builds on, and lowers them as the adjustment wants.</summary>
internal readonly record struct ValueSource(Profile Profile, ActionGroup? Adjustment)
{
    public T Get<TGroup, T>(Func<TGroup, ScalingGroupValue<T>> find, T otherwise)
        where TGroup : ScalingGroup
        where T : struct
    {
        var result = otherwise;
        for (var at = Profile; at is not null; at = at.baseProfile)
        {
            if (at.Find(typeof(TGroup)) is TGroup group && find(group) is { overrideState: true } own)
            {
                result = own.value;
                break;
            }
        }

        if (Adjustment?.Find(typeof(TGroup)) is not TGroup lower || find(lower) is not { overrideState: true } change)
        {
            return result;
        }

        if (result is float number && change is ScalingGroupValue<float> factor)
        {
            return (T)(object)(number * factor.value);   // what scales is a factor there
        }

        var lowered = (ScalingGroupValue<T>)Activator.CreateInstance(change.GetType(), result)!;
        lowered.overrideState = true;
        lowered.Union(change);
        return lowered.value;
    }
}
