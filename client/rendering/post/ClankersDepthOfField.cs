namespace Zell.Clankers.Rendering;

public enum DepthOfFieldMode
{
    Off = 0,
    Gaussian = 1,
    Bokeh = 2,
}

/// <summary>How what is out of focus blurs.</summary>
public sealed class ClankersDepthOfField : VolumeComponent
{
    public ChoiceParameter<DepthOfFieldMode> Mode = new(DepthOfFieldMode.Off);

    /// <summary>Distance at which the blur starts.</summary>
    public FloatParameter GaussianStart = new(10, 0);

    /// <summary>Distance of full blur.</summary>
    public FloatParameter GaussianEnd = new(30, 0);

    public FloatParameter GaussianMaxRadius = new(1, 0.5f, 1.5f);

    public BoolParameter HighQualitySampling = new(false);

    /// <summary>The blur is worked out at a size divided by two to this power.</summary>
    public FloatParameter UndersamplingSteps = new(1, 1, 3);

    public FloatParameter FocusDistance = new(10, 0.1f);

    /// <summary>The f-number.</summary>
    public FloatParameter Aperture = new(5.6f, 1, 32);

    /// <summary>In millimetres.</summary>
    public FloatParameter FocalLength = new(50, 1, 300);

    public IntParameter BladeCount = new(5, 3, 9);

    /// <summary>1 is a round aperture.</summary>
    public FloatParameter BladeCurvature = new(1, 0, 1);

    /// <summary>In degrees.</summary>
    public FloatParameter BladeRotation = new(0, -180, 180);

    public override bool IsActive() => Mode.Value != DepthOfFieldMode.Off;
}
