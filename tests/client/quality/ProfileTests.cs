using System.Numerics;
using Zell.Clankers.Quality;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;
using Zell.Performance.TierDetectionModule;

namespace Zell.Clankers.Tests.Quality;

public sealed class ProfileTests : IDisposable
{
    private readonly Runtime runtime = new();

    private sealed class Settings : IQualitySettings
    {
        private readonly PipelineSettings[] levels = [new(), new()];

        public QualityLevel qualityLevel { get; set; }

        public int vSyncCount { get; set; }

        public int targetFrameRate { get; set; } = -1;

        public float lodBias { get; set; } = 1;

        public PipelineSettings pipelineAsset => levels[(int)qualityLevel];
    }

    public void Dispose() => runtime.Dispose();

    private static ScalingGroupValue<T> Set<T>(T value)
        where T : struct => new(value) { overrideState = true };

    private static ActionGroup Lower(float lodBias, int samples = 0)
    {
        var group = new GeneralScalingGroup { lodBias = Set(lodBias) };
        group.antialiasingMode = new ScalingGroupValue<int>(samples) { overrideState = samples > 0 };
        return new ActionGroup { scalingGroups = [group] };
    }

    private static ProfileCondition For(string card, Profile profile) => new()
    {
        Name = card, profile = profile,
        conditions =
        [
            new SystemInfoCondition { field = SystemInfoField.GraphicsDeviceName, comparison = SystemInfoCondition.Comparison.RegexIgnoreCase, value = card },
        ],
    };

    /// <summary>A child says only what differs; numbers of the adjustment are factors, all else can only be lowered.</summary>
    [Fact]
    public void ValuesComeFromTheNearestProfileThatSetsThem()
    {
        var parent = new Profile { scalingGroups = [new GeneralScalingGroup { lodBias = Set(2f), antialiasingMode = Set(2) }] };
        var child = new Profile { baseProfile = parent, scalingGroups = [new GeneralScalingGroup { renderScale = Set(0.5f) }] };
        var settings = new Settings();
        settings.pipelineAsset.IsHdr = false;   // nobody sets it, so it stays
        foreach (var group in child.GetScalingGroupsRecursively())
        {
            group.Apply(new ValueSource(child, Lower(0.5f, samples: 4)), settings);
        }

        Assert.Equal((1f, 2, 0.5f, false), (settings.lodBias, settings.pipelineAsset.Samples, settings.pipelineAsset.RenderScale, settings.pipelineAsset.IsHdr));
    }

    /// <summary>What only the second group sets counts too, though the first one has a group of that kind; and both stay as they were.</summary>
    [Fact]
    public void MergedAdjustmentsKeepTheLowerOfEachValue()
    {
        var (first, second, merged) = (Lower(0.5f), Lower(0.8f, samples: 1), new ActionGroup());
        merged.Merge(first);
        merged.Merge(second);
        var result = (GeneralScalingGroup)Assert.Single(merged.scalingGroups);
        Assert.Equal((0.5f, 1, true), (result.lodBias.value, result.antialiasingMode.value, result.antialiasingMode.overrideState));
        Assert.Equal(0.5f, ((GeneralScalingGroup)first.scalingGroups[0]).lodBias.value);
        Assert.False(((GeneralScalingGroup)first.scalingGroups[0]).antialiasingMode.overrideState);
    }

    [Theory]
    [InlineData(BloomType.High, BloomType.Low, BloomType.Low)]
    [InlineData(BloomType.Low, BloomType.High, BloomType.Low)]
    [InlineData(BloomType.High, BloomType.Disabled, BloomType.Disabled)]
    [InlineData(BloomType.Disabled, BloomType.Low, BloomType.Disabled)]
    public void AnAdjustmentOnlyEverTakesGlowAway(BloomType own, BloomType other, BloomType expected)
    {
        var value = new BloomTypeScalingGroupValue(own) { overrideState = true };
        value.Union(new BloomTypeScalingGroupValue(other) { overrideState = true });
        Assert.Equal(expected, value.value);
    }

    /// <summary>Here the larger number is the simpler picture.</summary>
    [Theory]
    [InlineData(TextureQuality.FullRes, TextureQuality.HalfRes, TextureQuality.HalfRes)]
    [InlineData(TextureQuality.QuarterRes, TextureQuality.HalfRes, TextureQuality.QuarterRes)]
    public void AnAdjustmentOnlyEverHalvesTextures(TextureQuality own, TextureQuality other, TextureQuality expected)
    {
        var profile = new Profile { scalingGroups = [new TextureScalingGroup { textureQuality = new(own) { overrideState = true } }] };
        var adjustment = new ActionGroup { scalingGroups = [new TextureScalingGroup { textureQuality = new(other) { overrideState = true } }] };
        Assert.Equal(expected, new ValueSource(profile, adjustment).Get<TextureScalingGroup, TextureQuality>(group => group.textureQuality, default));
    }

    [Fact]
    public void TheFirstConditionThatHoldsChooses()
    {
        Profile software = new(), any = new();
        var configuration = new ProfileManagerConfiguration
        {
            profiles = [software, any], profileConditions = [For("LLVMpipe", software), new ProfileCondition { profile = any }],
        };
        var device = new DeviceInfo();
        device.DescribeGraphics("llvmpipe (LLVM 20, 256 bits)", "OpenGL 4.5, Mesa", 33);
        var manager = ProfileManager.instance;
        manager.Init(configuration, new Settings(), new DeviceSystemInfo(device), folder: null);
        manager.SetProfileFromConfiguration();
        Assert.Same(software, manager.profileInUse);

        manager.profileInUse = any;
        manager.OnTierDetected("Low", DetectionType.DetectedByGpu);   // who chose by hand keeps his choice
        Assert.Same(any, manager.profileInUse);
    }

    [Theory]
    [InlineData("2048", SystemInfoCondition.Comparison.Greater, false)]
    [InlineData("0", SystemInfoCondition.Comparison.GreaterEqual, true)]
    [InlineData("2 GB", SystemInfoCondition.Comparison.Less, false)]
    public void NumbersAreComparedAsNumbers(string value, SystemInfoCondition.Comparison comparison, bool expected) => Assert.Equal(
        expected,
        new SystemInfoCondition { field = SystemInfoField.GraphicsMemorySize, comparison = comparison, value = value }
            .Evaluate(new DeviceSystemInfo(new DeviceInfo())));

    /// <summary>A machine that becomes slow gets a simpler picture, remembers it, and gets its quality back.</summary>
    [Fact]
    public void SlowFramesLowerTheQualityAndFastOnesRaiseItAgain()
    {
        using var folder = DataFolder.Temporary();
        var settings = new Settings();
        var manager = Start(settings, folder);
        Run(manager, 61, 20);
        Assert.Equal((MobileStatus.InBudget, MobileStatus.FairLoad), (manager.GetMobileStatus(ProcessorType.CPU), manager.GetMobileStatus(ProcessorType.GPU)));
        Assert.Equal(0.8f, settings.lodBias);

        using (new Runtime())
        {
            var next = new Settings();
            Start(next, folder);
            Assert.Equal(0.8f, next.lodBias);
        }

        Run(manager, 200, 15);   // within the budget nothing changes
        Assert.Equal(MobileStatus.FairLoad, manager.GetMobileStatus(ProcessorType.GPU));
        Run(manager, 120, 5);
        Assert.Equal((MobileStatus.InBudget, 1f), (manager.GetMobileStatus(ProcessorType.GPU), settings.lodBias));

        static void Run(ProfileManager manager, int frames, float milliseconds)
        {
            for (var i = 0; i < frames; i++)
            {
                manager.Update(13, milliseconds);
            }
        }

        static ProfileManager Start(Settings settings, DataFolder folder)
        {
            var profile = new Profile { scalingGroups = [new GeneralScalingGroup { lodBias = Set(1f) }] };
            var actions = new ActionGroupsConfiguration { maxQualityStepsPerChange = 1, GpuActionGroups = [Lower(0.8f), Lower(0.6f), Lower(0.4f)] };
            var configuration = new ProfileManagerConfiguration
            {
                profiles = [profile], profileConditions = [new ProfileCondition { profile = profile }], actionGroupsConfiguration = actions,
            };
            ProfileManager.instance.Init(configuration, settings, new DeviceSystemInfo(new DeviceInfo()), folder);
            ProfileManager.instance.SetProfileFromConfiguration();
            return ProfileManager.instance;
        }
    }

    /// <summary>The simple pictures take half the budget, the best one too much: ten minutes of that must not flicker, nor stay at the simplest.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(3)]
    public void AStepThatSavesALotIsNotTakenBackAllTheTime(int steps)
    {
        var budget = new FrameBudget(16, new ActionGroupsConfiguration { maxQualityStepsPerChange = steps });
        var (load, changes, simplest) = (0, 0, 0);
        for (var frame = 0; frame < 36_000; frame++)
        {
            var step = budget.Add(load == 0 ? 20 : 8, (MobileStatus)load);
            load = Math.Min(load + step, 3);
            changes += step == 0 ? 0 : 1;
            simplest += load > 1 ? 1 : 0;
        }

        Assert.InRange(changes, 3, 11);
        Assert.InRange(simplest, 0, 300);
    }

    /// <summary>Matches of 200 s that load for 3 s, and once more when they begin: the rest of them looks as good as it can.</summary>
    [Fact]
    public void LoadsThatPassDoNotLeaveTheSimplestPicture()
    {
        var budget = new FrameBudget(16, new ActionGroupsConfiguration());
        var (load, best) = (0, 0);
        for (var frame = 0; frame < 72_000; frame++)
        {
            var isBusy = frame / 60 % 200 is < 3 or (>= 9 and < 12);
            load = Math.Clamp(load + budget.Add(isBusy ? 30 : 10, (MobileStatus)load), 0, 3);
            best += load == 0 ? 1 : 0;
        }

        Assert.InRange(best, 60_000, 72_000);
    }

    [Fact]
    public void ADamagedFileOfAdjustmentsIsMadeAnew()
    {
        using var folder = DataFolder.Temporary();
        folder.Write("ProfileManagerMobileConditions.json", """{"settingsPerConfiguration":{"":null}}""");
        var database = new AutoAdjustmentSettingsDatabase(folder, new ProfileManagerConfiguration());
        database.SetMobileStatus(null, ProcessorType.CPU, MobileStatus.SeriousLoad);
        Assert.Contains("\"cpuStatus\":\"SeriousLoad\"", folder.ReadText("ProfileManagerMobileConditions.json"));
    }

    /// <summary>A lens can't focus nearer than its own length: the picture must not be gone then.</summary>
    [Fact]
    public void FocusRightBeforeTheLensStillGivesNumbers()
    {
        var lens = new ClankersDepthOfField();
        (lens.focusDistance.Value, lens.focalLength.Value) = (0.3f, 300);
        var values = DepthOfFieldEffect.BokehParams(lens, 1280, 720);
        Assert.True(float.IsFinite(values.Y) && values.Y > 0);
        Assert.Equal(new Vector4(10, 30, 960 / 1080f, 0), DepthOfFieldEffect.GaussianParams(new ClankersDepthOfField(), 960));
    }
}
