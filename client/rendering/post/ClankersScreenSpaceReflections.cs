namespace Zell.Clankers.Rendering;

/// <summary>Reflections of what the picture shows anyway.</summary>
public sealed class ClankersScreenSpaceReflections : VolumeComponent
{
    public BoolParameter ShowReflectionsOnly = new(false);

    public FloatParameter MaxIterations = new(0, 0, 256);

    public FloatParameter IterationDistanceStep = new(16, 0, 32);

    public FloatParameter MaxReflectionDistance = new(300, 0, 2000);

    public IntParameter DownsampleAmount = new(2, 1, 8);

    public IntParameter BlurAmount = new(2, 0, 8);

    public override bool IsActive() => MaxIterations.Value > 0;
}
