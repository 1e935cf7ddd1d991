using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Rendering;

/// <summary>Changes all colours by a finished table.</summary>
public sealed class ClankersColorGradeComponent : VolumeComponent
{
    public TextureParameter LookupTexture = new("");

    public override bool IsActive() => LookupTexture.Value.Length > 0;
}

/// <summary>A second table over the first one, by a share.</summary>
public sealed class ColorLookup : VolumeComponent
{
    public TextureParameter texture = new("");

    public FloatParameter contribution = new(1, 0, 1);

    public override bool IsActive() => texture.Value.Length > 0 && contribution > 0;
}

/// <summary>What decides about the colours where there is no finished table. Each part of it is a component of its own.</summary>
public abstract class GradingComponent : VolumeComponent
{
    /// <summary>Changes a colour that is linear light, 1 being white.</summary>
    internal abstract Vector3 Grade(Vector3 colour);
}

/// <summary>Makes the light warmer or colder.</summary>
public sealed class WhiteBalance : GradingComponent
{
    /// <summary>Above 0 warmer.</summary>
    public FloatParameter temperature = new(0, -100, 100);

    /// <summary>Above 0 more magenta, below more green.</summary>
    public FloatParameter tint = new(0, -100, 100);

    public override bool IsActive() => temperature != 0 || tint != 0;

    internal override Vector3 Grade(Vector3 colour)
    {
        var (warm, magenta) = (temperature / 100, tint / 100);
        var balance = new Vector3(1 + (0.25f * warm) + (0.08f * magenta), 1 - (0.12f * magenta), 1 - (0.35f * warm) + (0.08f * magenta));
        return colour * balance / Colours.Brightness(balance);   // white stays as bright as it was
    }
}

public sealed class ColorAdjustments : GradingComponent
{
    /// <summary>In stops, before anything else.</summary>
    public FloatParameter postExposure = new(0);

    public FloatParameter contrast = new(0, -100, 100);

    public ColourParameter colorFilter = new(Vector4.One);

    /// <summary>In degrees.</summary>
    public FloatParameter hueShift = new(0, -180, 180);

    public FloatParameter saturation = new(0, -100, 100);

    public override bool IsActive() =>
        postExposure != 0 || contrast != 0 || colorFilter.Value != Vector4.One || hueShift != 0 || saturation != 0;

    internal override Vector3 Grade(Vector3 colour)
    {
        const float middle = 0.18f;
        var strength = 1 + (contrast / 100);
        colour = Colours.Each(colour, light => middle * MathF.Pow(MathF.Max(light, 0) / middle, strength));
        colour *= colorFilter.Value.AsVector3();
        colour = Colours.TurnHue(colour, hueShift);
        return Vector3.Max(Vector3.Zero, Vector3.Lerp(new Vector3(Colours.Brightness(colour)), colour, 1 + (saturation / 100)));
    }
}

/// <summary>How much of each old colour is in each new one, in per cent.</summary>
public sealed class ChannelMixer : GradingComponent
{
    public ColourParameter red = new(new Vector4(100, 0, 0, 0));

    public ColourParameter green = new(new Vector4(0, 100, 0, 0));

    public ColourParameter blue = new(new Vector4(0, 0, 100, 0));

    internal override Vector3 Grade(Vector3 colour) => Vector3.Max(Vector3.Zero, new Vector3(
        Vector3.Dot(colour, red.Value.AsVector3()), Vector3.Dot(colour, green.Value.AsVector3()), Vector3.Dot(colour, blue.Value.AsVector3())) / 100);
}

/// <summary>Tints dark and bright places differently.</summary>
public sealed class SplitToning : GradingComponent
{
    public ColourParameter shadows = new(new Vector4(0.5f, 0.5f, 0.5f, 1));

    public ColourParameter highlights = new(new Vector4(0.5f, 0.5f, 0.5f, 1));

    /// <summary>Above 0 more counts as bright.</summary>
    public FloatParameter balance = new(0, -100, 100);

    internal override Vector3 Grade(Vector3 colour)
    {
        var bright = Math.Clamp(MathF.Sqrt(Colours.Brightness(colour)) + (balance / 100), 0, 1);
        var tint = Vector3.Lerp(shadows.Value.AsVector3(), highlights.Value.AsVector3(), bright) * 2;
        return colour * tint;
    }
}

/// <summary>Moves the dark end, the middle and the bright end of all colours. The fourth number is for all three colours.</summary>
public sealed class LiftGammaGain : GradingComponent
{
    public ColourParameter lift = new(new Vector4(1, 1, 1, 0));

    public ColourParameter gamma = new(new Vector4(1, 1, 1, 0));

    public ColourParameter gain = new(new Vector4(1, 1, 1, 0));

    internal override Vector3 Grade(Vector3 colour)
    {
        var low = ((lift.Value.AsVector3() - Vector3.One) * 0.2f) + new Vector3(lift.Value.W * 0.2f);
        var middle = Vector3.Max(gamma.Value.AsVector3() + new Vector3(gamma.Value.W), new Vector3(0.05f));
        colour = (colour * (gain.Value.AsVector3() + new Vector3(gain.Value.W))) + (low * Vector3.Max(Vector3.One - colour, Vector3.Zero));
        return new Vector3(
            MathF.Pow(MathF.Max(colour.X, 0), 1 / middle.X), MathF.Pow(MathF.Max(colour.Y, 0), 1 / middle.Y), MathF.Pow(MathF.Max(colour.Z, 0), 1 / middle.Z));
    }
}

/// <summary>Brightens or tints three ranges of brightness.</summary>
public sealed class ShadowsMidtonesHighlights : GradingComponent
{
    public ColourParameter shadows = new(new Vector4(1, 1, 1, 0));

    public ColourParameter midtones = new(new Vector4(1, 1, 1, 0));

    public ColourParameter highlights = new(new Vector4(1, 1, 1, 0));

    public FloatParameter shadowsStart = new(0, 0);

    public FloatParameter shadowsEnd = new(0.3f, 0);

    public FloatParameter highlightsStart = new(0.55f, 0);

    public FloatParameter highlightsEnd = new(1, 0);

    internal override Vector3 Grade(Vector3 colour)
    {
        var light = Colours.Brightness(colour);
        var dark = 1 - Colours.Smooth(shadowsStart, shadowsEnd, light);
        var bright = Colours.Smooth(highlightsStart, highlightsEnd, light);
        return colour * ((Strength(shadows) * dark) + (Strength(highlights) * bright) + (Strength(midtones) * (1 - dark - bright)));
    }

    private static Vector3 Strength(ColourParameter wheel) => Vector3.Max(wheel.Value.AsVector3() + new Vector3(wheel.Value.W), Vector3.Zero);
}

/// <summary>
/// Curves from old to new, all from 0 to 1 and as the screen shows them. For hue and saturation 0.5 changes nothing.
/// </summary>
public sealed class ColorCurves : GradingComponent
{
    public CurveParameter master = new(Curve.Linear(0, 0, 1, 1));

    public CurveParameter red = new(Curve.Linear(0, 0, 1, 1));

    public CurveParameter green = new(Curve.Linear(0, 0, 1, 1));

    public CurveParameter blue = new(Curve.Linear(0, 0, 1, 1));

    public CurveParameter hueVsHue = new(Curve.Constant(0.5f));

    public CurveParameter hueVsSat = new(Curve.Constant(0.5f));

    public CurveParameter satVsSat = new(Curve.Constant(0.5f));

    public CurveParameter lumVsSat = new(Curve.Constant(0.5f));

    internal override Vector3 Grade(Vector3 colour)
    {
        var (hue, saturation) = Colours.HueAndSaturation(colour);
        var light = Colours.Brightness(colour);
        var more = hueVsSat.Value.Evaluate(hue) * satVsSat.Value.Evaluate(saturation) * lumVsSat.Value.Evaluate(MathF.Sqrt(light)) * 8;
        colour = Colours.TurnHue(colour, (hueVsHue.Value.Evaluate(hue) - 0.5f) * 360);
        colour = Vector3.Max(Vector3.Zero, Vector3.Lerp(new Vector3(light), colour, more));
        return Colours.Each(new Vector3(Change(colour.X, red), Change(colour.Y, green), Change(colour.Z, blue)), one => Change(one, master));

        static float Change(float light, CurveParameter by)
        {
            var changed = by.Value.Evaluate(MathF.Sqrt(Math.Clamp(light, 0, 1)));
            return changed * changed;
        }
    }
}
