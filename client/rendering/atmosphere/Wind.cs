using System.Numerics;
using Zell.Engine;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Tells all shaders how the wind blows where the camera is.</summary>
public sealed class Wind : RendererFeature
{
    private WindPass? pass;

    public override void Create() => pass = new WindPass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame) => renderer.EnqueuePass(pass);
}

internal sealed class WindPass() : RenderPass(RenderEvent.BeforeShadows)
{
    private static readonly int Parameters = ShaderProperty.Of("_WindParameters");
    private static readonly int TimePeriod = ShaderProperty.Of("_WindTimePeriod");
    private static readonly ShaderKeyword IsEnabled = ShaderKeyword.Of("WIND_ENABLED");
    private static readonly Vector4 WaveSpeed = new(1.2f, 2.0f, 1.6f, 4.8f);

    public override void Configure(RenderCommands commands, in TextureDescription description) => ConfigureTarget(TargetHandle.None);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("Wind");
        var wind = frame.Volumes.Find<WindComponent>();
        if (wind is not null)
        {
            commands.SetGlobal(Parameters, new Vector4(wind.WindWaveFrequency, wind.WindAmount, 0, 0));
            commands.SetGlobal(TimePeriod, WaveSpeed * (ElapsedTime(frame) * wind.WindSpeed));
        }

        commands.SetKeyword(IsEnabled, wind is not null);
    }

    /// <summary>Seconds since the level was loaded.</summary>
    private static float ElapsedTime(FrameData frame) => (float)(Runtime.Current.Time.Now - frame.World.LevelStart);
}
