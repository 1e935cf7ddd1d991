using Zell.Clankers.Rendering;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Quality;

/// <summary>Named sets of pipeline settings. They differ in what no profile changes by itself: the size of the shadow map.</summary>
public enum QualityLevel
{
    Standard,
    Fine,
}

public enum VSync
{
    DontSync = 0,
    EveryVBlank = 1,
    EverySecondVBlank = 2,
}

public enum TargetFPS
{
    DeviceMax = -1,
    FPS_30 = 30,
    FPS_60 = 60,
}

/// <summary>What of the engine the profiles set.</summary>
public interface IQualitySettings
{
    QualityLevel qualityLevel { get; set; }

    int vSyncCount { get; set; }

    int targetFrameRate { get; set; }

    float lodBias { get; set; }

    /// <summary>Those of the current level.</summary>
    PipelineSettings pipelineAsset { get; }
}

/// <param name="pipeline">Draws.</param>
/// <param name="window">Shows the frames; none where their rate is not for a profile to say, as for single pictures.</param>
public sealed class EngineQualitySettings(RenderPipeline pipeline, DesktopWindow? window) : IQualitySettings
{
    private readonly PipelineSettings[] levels =
        [new() { Renderers = pipeline.Settings.Renderers }, new() { Renderers = pipeline.Settings.Renderers, ShadowResolution = 4096 }];

    public QualityLevel qualityLevel
    {
        get => (QualityLevel)Math.Max(0, Array.IndexOf(levels, pipeline.Settings));
        set => pipeline.Settings = levels[(int)value];
    }

    public int vSyncCount
    {
        get => window?.VerticalSync ?? 0;
        set
        {
            if (window is not null)
            {
                window.VerticalSync = value;
            }
        }
    }

    public int targetFrameRate
    {
        get => window?.TargetFrameRate ?? -1;
        set
        {
            if (window is not null)
            {
                window.TargetFrameRate = value;
            }
        }
    }

    public float lodBias
    {
        get => pipelineAsset.LodBias;
        set
        {
            foreach (var level in levels)
            {
                level.LodBias = value;
            }
        }
    }

    public PipelineSettings pipelineAsset => pipeline.Settings;
}
