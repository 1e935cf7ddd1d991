using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Tells all shaders what the air is like where the camera is.</summary>
public sealed class Fog : RendererFeature
{
    /// <summary>So much of the way down into the haze of the depth nobody sees any of it.</summary>
    private const float Unseen = 0.05f;

    /// <summary>What shaders are compiled with for air that isn't clear.</summary>
    internal static readonly ulong Keywords =
        ShaderKeyword.Of("CLANKERS_FOG").Bit | ShaderKeyword.Of("SECONDARY_FOG").Bit | ShaderKeyword.Of("VERTICAL_FOG").Bit;

    private FogPass? pass;

    public override void Create() => pass = new FogPass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame) => renderer.EnqueuePass(pass);

    /// <summary>No fog shows on what is nearer than the distance and higher than the height.</summary>
    internal static (float Distance, float Height) ClearAir(VolumeStack volumes)
    {
        var distance = MathF.Min(StartOf(volumes.Find<FogPrimaryComponent>()), StartOf(volumes.Find<FogSecondaryComponent>()));
        var height = volumes.Find<VerticalFogComponent>() is { } deep
            ? deep.StartHeight - ((deep.StartHeight - deep.EndHeight) * Unseen)
            : float.NegativeInfinity;
        return (distance, height);

        static float StartOf(FogPrimaryComponent? fog) => fog is null ? float.PositiveInfinity : fog.Start;
    }
}

internal sealed class FogPass() : RenderPass(RenderEvent.BeforeOpaques)
{
    private static readonly int PrimaryColor = ShaderProperty.Of("_FogPrimaryColor");
    private static readonly int SecondaryColor = ShaderProperty.Of("_FogSecondaryColor");
    private static readonly int Params = ShaderProperty.Of("_FogParams");
    private static readonly int Density = ShaderProperty.Of("_FogDensity");
    private static readonly int VerticalParams = ShaderProperty.Of("_VerticalFogParams");
    private static readonly int VerticalColor = ShaderProperty.Of("_VerticalFogColor");
    private static readonly ShaderKeyword HasFog = ShaderKeyword.Of("CLANKERS_FOG");
    private static readonly ShaderKeyword HasSecondaryFog = ShaderKeyword.Of("SECONDARY_FOG");
    private static readonly ShaderKeyword HasVerticalFog = ShaderKeyword.Of("VERTICAL_FOG");

    private readonly record struct FogValues(Vector4 Color, float Length, float StartDistance);

    public override void Configure(RenderCommands commands, in TextureDescription description) => ConfigureTarget(TargetHandle.None);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("Fog");
        ConfigureVerticalFog(commands, frame);
        if (frame.Volumes.Find<FogPrimaryComponent>() is not { } component)
        {
            commands.SetKeyword(HasFog, false);
            return;
        }

        var primary = GetFog(component);
        commands.SetGlobal(PrimaryColor, primary.Color);
        var values = new Vector4(primary.StartDistance, primary.Length, 0, 0);
        var second = frame.Volumes.Find<FogSecondaryComponent>();
        if (second is not null)
        {
            var secondary = GetFog(second);
            commands.SetGlobal(SecondaryColor, secondary.Color);
            (values.Z, values.W) = (secondary.StartDistance, secondary.Length);
        }

        commands.SetGlobal(Params, values);
        commands.SetGlobal(Density, new Vector4(DensityOf(values.Y), DensityOf(values.W), 0, 0));
        commands.SetKeyword(HasFog, true);
        commands.SetKeyword(HasSecondaryFog, second is not null);
    }

    /// <summary>A fog without length is a wall.</summary>
    private static float DensityOf(float length) => 4 / MathF.Max(length, 0.001f);

    private static FogValues GetFog(FogPrimaryComponent fog) => new(fog.Color, fog.End - fog.Start, fog.Start);

    private static void ConfigureVerticalFog(RenderCommands commands, FrameData frame)
    {
        var fog = frame.Volumes.Find<VerticalFogComponent>();
        commands.SetKeyword(HasVerticalFog, fog is not null);
        if (fog is not null)
        {
            commands.SetGlobal(VerticalParams, new Vector4(fog.StartHeight, fog.EndHeight, 0, 0));
            commands.SetGlobal(VerticalColor, Linear(fog.Color));
        }
    }

    /// <summary>From the screen's scale to linear light.</summary>
    private static Vector4 Linear(Vector4 colour) => new(Colours.Each(colour.AsVector3(), Colours.Linear), colour.W);
}
