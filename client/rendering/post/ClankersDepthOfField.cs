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
    public ChoiceParameter<DepthOfFieldMode> mode = new(DepthOfFieldMode.Off);

    /// <summary>Distance at which the blur starts.</summary>
    public FloatParameter gaussianStart = new(10, 0);

    /// <summary>Distance of full blur.</summary>
    public FloatParameter gaussianEnd = new(30, 0);

    public FloatParameter gaussianMaxRadius = new(1, 0.5f, 1.5f);

    public BoolParameter highQualitySampling = new(false);

    /// <summary>The blur is worked out at a size divided by two to this power.</summary>
    public FloatParameter undersamplingSteps = new(1, 1, 3);

    public FloatParameter focusDistance = new(10, 0.1f);

    /// <summary>The f-number.</summary>
    public FloatParameter aperture = new(5.6f, 1, 32);

    /// <summary>In millimetres.</summary>
    public FloatParameter focalLength = new(50, 1, 300);

    public IntParameter bladeCount = new(5, 3, 9);

    /// <summary>1 is a round aperture.</summary>
    public FloatParameter bladeCurvature = new(1, 0, 1);

    /// <summary>In degrees.</summary>
    public FloatParameter bladeRotation = new(0, -180, 180);

    public override bool IsActive() => mode.Value != DepthOfFieldMode.Off;
}
