/*
 * Gives the settings of volume components a common form, so that VolumeStack can blend them
 * without knowing their types. For each update the stack resets its own parameters with Take, then
 * calls Approach for each overridden parameter of the volumes in reach, in order of priority. Both
 * go through Value and therefore Limit, so a blended result obeys the limits of the parameter that
 * receives it. Derived classes change only Limit and Blend.
 */
using System.Numerics;
using System.Text.Json.Serialization;
using Zell.Engine.Maths;

namespace Zell.Clankers.Rendering;

/// <summary>One value of a volume component. Only where a volume overrides it does it count there.</summary>
public abstract class VolumeParameter
{
    public bool IsOverridden { get; set; }

    /// <summary>Takes the other's value as it is.</summary>
    internal abstract void Take(VolumeParameter other);

    /// <summary>Goes some way, 0 to 1, towards the other's value.</summary>
    internal abstract void Approach(VolumeParameter other, float weight);

    internal abstract void AddTo(ref HashCode hash);
}

public abstract class VolumeParameter<T>(T value) : VolumeParameter
{
    /// <summary>
    /// Stored as given, without Limit, because this runs before a derived constructor has stored
    /// its limits.
    /// </summary>
    private T current = value;

    public T Value
    {
        get => current;
        set => current = Limit(value);
    }

    public static implicit operator T(VolumeParameter<T> parameter) => parameter.Value;

    /// <summary>
    /// Both must hold the same value type, or the cast throws. The stack ensures it by pairing
    /// parameters by index within the same component class. IsOverridden stays as it was.
    /// </summary>
    internal override void Take(VolumeParameter other) => Value = ((VolumeParameter<T>)other).Value;

    internal override void Approach(VolumeParameter other, float weight) => Value = Blend(Value, ((VolumeParameter<T>)other).Value, weight);

    /// <summary>
    /// Only the value counts; two parameters that differ just in IsOverridden add the same.
    /// </summary>
    internal override void AddTo(ref HashCode hash) => hash.Add(current);

    protected virtual T Limit(T wanted) => wanted;

    /// <summary>What has no halfway changes at once.</summary>
    protected virtual T Blend(T from, T to, float weight) => weight > 0 ? to : from;
}

[JsonConverter(typeof(VolumeParameterConverter))]
public sealed class FloatParameter(float value) : VolumeParameter<float>(value)
{
    private readonly float minimum = float.NegativeInfinity;
    private readonly float maximum = float.PositiveInfinity;

    public FloatParameter(float value, float minimum, float maximum = float.PositiveInfinity)
        : this(value) => (this.minimum, this.maximum) = (minimum, maximum);

    /// <summary>
    /// Math.Clamp throws if minimum is above maximum, so constructors must be given them in order.
    /// </summary>
    protected override float Limit(float wanted) => Math.Clamp(wanted, minimum, maximum);

    /// <summary>
    /// From 2 towards 10 at weight 0.25 gives 4.
    /// </summary>
    protected override float Blend(float from, float to, float weight) => from + ((to - from) * weight);
}

[JsonConverter(typeof(VolumeParameterConverter))]
public sealed class IntParameter(int value) : VolumeParameter<int>(value)
{
    private readonly int minimum = int.MinValue;
    private readonly int maximum = int.MaxValue;

    public IntParameter(int value, int minimum, int maximum)
        : this(value) => (this.minimum, this.maximum) = (minimum, maximum);

    protected override int Limit(int wanted) => Math.Clamp(wanted, minimum, maximum);

    /// <summary>
    /// The cast cuts towards zero: from 0 to 3 at 0.5 gives 1, and 3 is reached only at full
    /// weight.
    /// </summary>
    protected override int Blend(int from, int to, float weight) => (int)(from + ((to - from) * weight));
}

[JsonConverter(typeof(VolumeParameterConverter))]
public sealed class BoolParameter(bool value) : VolumeParameter<bool>(value);

/// <summary>The key of a texture in the content; empty for none.</summary>
[JsonConverter(typeof(VolumeParameterConverter))]
public sealed class TextureParameter(string value) : VolumeParameter<string>(value ?? "");

[JsonConverter(typeof(VolumeParameterConverter))]
public sealed class CurveParameter(Curve value) : VolumeParameter<Curve>(value);

/// <summary>One of several ways to do something.</summary>
[JsonConverter(typeof(VolumeParameterConverter))]
public sealed class ChoiceParameter<T>(T value) : VolumeParameter<T>(value)
    where T : struct, Enum;

/// <summary>Red, green, blue and alpha; above 1 it glows.</summary>
[JsonConverter(typeof(VolumeParameterConverter))]
public sealed class ColourParameter(Vector4 value) : VolumeParameter<Vector4>(value)
{
    protected override Vector4 Blend(Vector4 from, Vector4 to, float weight) => Vector4.Lerp(from, to, weight);
}
