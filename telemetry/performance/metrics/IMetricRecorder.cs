namespace Zell.Performance.PerformanceModule;

/// <summary>Measures one thing of the running game.</summary>
public interface IMetricRecorder
{
    /// <summary>Called once a frame; gives what is measured now.</summary>
    float Update();

    /// <summary>The recorder of a copied metric: another one only if it remembers something between two calls.</summary>
    IMetricRecorder Clone() => this;
}
