using Zell.Engine.Scenes;
using Zell.Performance.TierDetectionModule;

namespace Zell.Clankers.Quality;

/// <summary>Has it found out how fast the machine is, so that the profiles can choose by it.</summary>
public sealed class PerformanceTierDetectorInitializer : Behaviour
{
    public PerformanceTierDetector? performanceTierDetector { get; set; }

    protected override void OnStart() => ProfileManager.instance.SetPerformanceTierDetector(performanceTierDetector);
}
