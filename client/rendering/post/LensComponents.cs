using System.Numerics;

namespace Zell.Clankers.Rendering;

/// <summary>The glow around what is bright.</summary>
public sealed class ClankersBloom : VolumeComponent
{
    /// <summary>How bright something must be to glow, on the screen's scale.</summary>
    public FloatParameter threshold = new(0.9f, 0);

    public FloatParameter intensity = new(0, 0);

    /// <summary>How softly it begins, as a part of the threshold.</summary>
    public FloatParameter softKnee = new(0.5f, 0, 1);

    /// <summary>How far it reaches.</summary>
    public FloatParameter diffusion = new(7, 1, 10);

    /// <summary>Below 0 it is stretched upwards, above 0 to the sides.</summary>
    public FloatParameter anamorphicRatio = new(0, -1, 1);

    public ColourParameter color = new(Vector4.One);

    /// <summary>Nothing counts as brighter.</summary>
    public FloatParameter clamp = new(100, 0);

    /// <summary>The largest picture of the glow is smaller than the screen by two to this power.</summary>
    public FloatParameter undersamplingSteps = new(2, 0, 3);

    public BoolParameter highQualityFiltering = new(false);

    public override bool IsActive() => intensity.Value > 0;
}

public enum ClankersTonemappingMode
{
    None = 0,
    FastACES = 1,
}

/// <summary>How light becomes what a screen can show.</summary>
public sealed class ClankersTonemapping : VolumeComponent
{
    public ChoiceParameter<ClankersTonemappingMode> mode = new(ClankersTonemappingMode.None);

    public override bool IsActive() => mode.Value != ClankersTonemappingMode.None;
}

/// <summary>The picture smears along the way of the camera.</summary>
public sealed class MotionBlur : VolumeComponent
{
    public FloatParameter intensity = new(0, 0, 1);

    /// <summary>The longest smear, as a part of the picture.</summary>
    public FloatParameter clamp = new(0.05f, 0, 0.2f);

    /// <summary>0 to 2.</summary>
    public IntParameter quality = new(0, 0, 2);

    public override bool IsActive() => intensity.Value > 0;
}

/// <summary>A wide view whose sides aren't stretched: upright lines stay straight.</summary>
public sealed class PaniniProjection : VolumeComponent
{
    public FloatParameter distance = new(0, 0, 1);

    public FloatParameter cropToFit = new(1, 0, 1);

    public override bool IsActive() => distance.Value > 0;
}

/// <summary>Bulges the picture, or pinches it.</summary>
public sealed class LensDistortion : VolumeComponent
{
    public FloatParameter intensity = new(0, -1, 1);

    public FloatParameter xMultiplier = new(1, 0, 1);

    public FloatParameter yMultiplier = new(1, 0, 1);

    public FloatParameter centerX = new(0.5f);

    public FloatParameter centerY = new(0.5f);

    public FloatParameter scale = new(1, 0.01f, 5);

    public override bool IsActive() => intensity.Value != 0 && (xMultiplier.Value > 0 || yMultiplier.Value > 0);
}

/// <summary>Colours part towards the edges of the picture.</summary>
public sealed class ChromaticAberration : VolumeComponent
{
    public FloatParameter intensity = new(0, 0, 1);

    public override bool IsActive() => intensity.Value > 0;
}

/// <summary>The corners of the picture are darker.</summary>
public sealed class Vignette : VolumeComponent
{
    public ColourParameter color = new(new Vector4(0, 0, 0, 1));

    public FloatParameter centerX = new(0.5f);

    public FloatParameter centerY = new(0.5f);

    public FloatParameter intensity = new(0, 0, 1);

    public FloatParameter smoothness = new(0.2f, 0.01f, 1);

    /// <summary>A circle; else it follows the shape of the picture.</summary>
    public BoolParameter rounded = new(false);

    public override bool IsActive() => intensity.Value > 0;
}

/// <summary>Fine noise as on film, strongest in the dark.</summary>
public sealed class FilmGrain : VolumeComponent
{
    public FloatParameter intensity = new(0, 0, 1);

    /// <summary>How much less there is of it in bright places.</summary>
    public FloatParameter response = new(0.8f, 0, 1);

    public override bool IsActive() => intensity.Value > 0;
}
