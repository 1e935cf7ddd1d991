using System.Collections;
using Orvane.Core;
using Zell.Engine.Scenes;

namespace Zell.Performance.PerformanceModule;

/// <summary>The start-up step that shows the monitor where the environment asks for it.</summary>
public sealed class PerformanceModuleInitializer : StartupInitializer
{
    private SceneObject? performanceMonitorSceneObject;

    /// <summary>The template of the monitor.</summary>
    public SceneObject? performanceMonitor { get; set; }

    public PerformanceModuleConfig? performanceModuleConfig { get; set; }

    public override IEnumerator? Init()
    {
        if (ConfigurationProvider.Instance?.GetConfiguration<PerformanceModuleEnvironmentConfig>() is { performanceMonitorEnabled: true }
            && performanceMonitor is not null)
        {
            performanceMonitorSceneObject = SceneObject.Instantiate(performanceMonitor);
            if (performanceMonitorSceneObject.Get<PerformanceController>() is { } controller)
            {
                controller.defaultModuleConfig = performanceModuleConfig;
            }
        }

        return null;
    }

    public override void Destroy() => performanceMonitorSceneObject.OrNull()?.Destroy();
}

/// <summary>The monitor of phones, which removes itself: here <see cref="PerformanceMonitor"/> shows how the game runs.</summary>
public sealed class PerformanceController : Behaviour
{
    public PerformanceModuleConfig? defaultModuleConfig { get; set; }

    public bool OverlayInitiallyVisible { get; set; }

    public float textUpdateFrequencySec { get; set; } = 0.5f;

    public float graphUpdateFrequencySec { get; set; } = 0.1f;

    protected override void OnStart() => Owner.Destroy();
}
