/*
 * Holds the settings for reflections traced in the picture and leaves them off by default:
 * maxIterations starts at 0, and IsActive needs more than that.
 */
namespace Zell.Clankers.Rendering;

/// <summary>Reflections of what the picture shows anyway.</summary>
public sealed class ClankersScreenSpaceReflections : VolumeComponent
{
    public BoolParameter showReflectionsOnly = new(false);

    public FloatParameter maxIterations = new(0, 0, 256);

    public FloatParameter iterationDistanceStep = new(16, 0, 32);

    public FloatParameter maxReflectionDistance = new(300, 0, 2000);

    public IntParameter downsampleAmount = new(2, 1, 8);

    public IntParameter blurAmount = new(2, 0, 8);

    public override bool IsActive() => maxIterations.Value > 0;
}
