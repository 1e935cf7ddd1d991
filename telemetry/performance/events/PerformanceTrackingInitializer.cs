using System.Collections;
using Orvane.Core;
using Zell.Clankers.Tracking;
using Zell.Vantor;

namespace Zell.Performance.PerformanceTracking;

/// <summary>The start-up step after which it is measured how the game runs. It comes after that of the SDK.</summary>
public sealed class PerformanceTrackingInitializer : StartupInitializer
{
    public PerformanceTrackingManager? PerformanceTrackingManager { get; private set; }

    public override IEnumerator? Init()
    {
        var tracking = Bootstrapper.Instance?.GetInitializer<VantorInitializer>()?.Tracking;
        PerformanceTrackingManager = new PerformanceTrackingManager(tracking ?? new TrackingMock());
        return null;
    }

    public override void Destroy() => PerformanceTrackingManager?.Dispose();
}
