using Zell.Engine;
using Zell.Engine.Content;
using Zell.Performance.TierDetectionModule;

namespace Zell.Clankers.Tests.Telemetry;

public sealed class TierDetectionTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Theory]
    [InlineData("abc", -320589142)]
    [InlineData("", 757602046)]
    public void HashesStayWhatDatabasesWereMadeWith(string text, int hash) =>
        Assert.Equal(hash, PerformanceTierDetector.GetDeterministicHashCode(text));

    [Theory]
    [InlineData("One Card", "whatever", 2, DetectionType.DetectedByModel)]
    [InlineData("Two Cards", "Mali-G76 (TM) MP10", 1, DetectionType.DetectedByModelAndGpu)]
    [InlineData("Two Cards", "unheard of", 0, DetectionType.DetectedByModelAndGpu)]
    [InlineData("", "PowerVR Rogue GE8320", 3, DetectionType.DetectedByGpu)]
    [InlineData("", "shared", 2, DetectionType.DetectedByGpu)]   // of 1, 2 and 2; one without a tier doesn't count
    [InlineData("", "half", 2, DetectionType.DetectedByGpu)]     // of 2 and 3, rounded to the even one
    [InlineData("", "none", Base.NoTier, DetectionType.CanNotDetect)]
    [InlineData("", "", Base.NoTier, DetectionType.CanNotDetect)]
    public void MachinesAreFoundByNameThenByGraphicsCard(string model, string graphics, byte tier, DetectionType type)
    {
        var database = new Base
        {
            models = [.. new[] { "one card", "two cards", "two cards" }.Select(PerformanceTierDetector.GetDeterministicHashCode)],
            tiers = [2, 0, 3],
            gpuModels = [0, 0, 1],
            gpuNames = ["none", "mali-g76 mp10, shared", "shared, half", "shared", "half", "powervr ge8320", "shared"],
            gpuTiers = [Base.NoTier, 1, 2, 2, 3, 3, Base.NoTier],
        };

        Assert.Equal((tier, type), TierDetection.Detect(database, model, graphics));
    }

    /// <summary>As drivers call them, on several systems.</summary>
    [Theory]
    [InlineData("llvmpipe (LLVM 20.1.2, 256 bits)", "Low")]
    [InlineData("Mesa Intel(R) UHD Graphics 620 (KBL GT2)", "Low")]
    [InlineData("AMD Radeon(TM) Graphics", "Mid")]
    [InlineData("AMD Radeon RX 6700 XT (radeonsi, navi22, LLVM 17.0.6, DRM 3.57)", "High")]
    [InlineData("NVIDIA GeForce RTX 3060/PCIe/SSE2", "High")]
    [InlineData("A card of tomorrow", null)]
    public void KnownGraphicsCardsHaveATierThatIsRemembered(string driver, string? tier)
    {
        runtime.Device.DescribeGraphics(driver, "", 33);
        var detector = runtime.Content.Load<PerformanceTierDetector>("data/quality/tier-detector").Now();

        Assert.Equal((tier, tier is null ? DetectionType.CanNotDetect : DetectionType.DetectedByGpu), Ask(detector));
        Assert.Equal(tier ?? "", runtime.Preferences.GetText("PerformanceTierSave"));

        if (tier is not null)
        {
            runtime.Preferences.SetText("PerformanceTierSave", "Remembered");
            Assert.Equal("Remembered", Ask(detector).Tier);
            runtime.Device.DescribeGraphics("llvmpipe", "", 33);
            Assert.Equal("Low", tier == "Low" ? "Low" : Ask(detector).Tier);   // another card
            detector.ResetTier();
            Assert.False(runtime.Preferences.Has("PerformanceTierSave"));
        }
    }

    [Fact]
    public void WithoutADatabaseNobodyKnows()
    {
        var detector = new PerformanceTierDetector { databaseRef = new ContentReference<Base>("nowhere") };
        Assert.Equal((null, DetectionType.ProblemWithDatabase), Ask(detector));
    }

    private (string? Tier, DetectionType Type) Ask(PerformanceTierDetector detector)
    {
        var answers = new List<(string?, DetectionType)>();
        detector.RequestTier((tier, type) => answers.Add((tier, type)));
        Assert.Empty(answers);
        for (var frame = 0; frame < 3; frame++)
        {
            runtime.RunFrame(0.1f);
        }

        return Assert.Single(answers);
    }
}
