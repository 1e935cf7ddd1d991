namespace Zell.Clankers.Rendering;

/// <summary>Reflections of what the picture shows anyway.</summary>
public abstract class ReflectionsComponent(float usualIterations, float leastIterations) : VolumeComponent
{
    public BoolParameter showReflectionsOnly = new(false);

    public FloatParameter maxIterations = new(usualIterations, leastIterations, 256);

    public FloatParameter iterationDistanceStep = new(16, 0, 32);

    public FloatParameter maxReflectionDistance = new(300, 0, 2000);

    /// <summary>They are traced in a picture so many times smaller.</summary>
    public IntParameter downsampleAmount = new(2, 1, 8);

    public IntParameter blurAmount = new(2, 0, 8);

    public override bool IsActive() => maxIterations.Value > 0;
}

/// <summary>Of the finished picture, with the clear things in it.</summary>
public sealed class ClankersScreenSpaceReflections() : ReflectionsComponent(0, 0);

/// <summary>Of all that is solid, before clear things are drawn over them.</summary>
public sealed class RealTimeLocalReflectionsComponent() : ReflectionsComponent(64, 12);
