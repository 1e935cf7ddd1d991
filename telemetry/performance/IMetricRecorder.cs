namespace Zell.Performance.PerformanceModule;

/// <summary>Measures one thing of the running game.</summary>
public interface IMetricRecorder
{
    /// <summary>Called once a frame; gives what is measured now.</summary>
    float Update();
}
