using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;
using Zell.Performance.TierDetectionModule;

namespace Zell.Clankers.Quality;

/// <summary>
/// Chooses how good the picture is: first by what the machine is, then by how long its frames take. One for each engine.
/// </summary>
public sealed class ProfileManager
{
    private static readonly ConditionalWeakTable<Runtime, ProfileManager> Managers = [];

    private IQualitySettings qualitySettings = null!;
    private AutoAdjustmentSettingsDatabase? database;
    private FrameBudget? cpu;
    private FrameBudget? gpu;
    private ProfileManagerSceneConfiguration? scene;
    private Profile? inUse;
    private bool adjusts;

    public enum ProfileChangeReason
    {
        ConditionMet = 0,
        Forced = 1,
    }

    public enum ConditionSource
    {
        BaseConfiguration = 0,
        SceneConfiguration = 1,
    }

    public static ProfileManager instance => Managers.GetValue(Runtime.Current, _ => new ProfileManager());

    /// <summary>Another profile is in use: which one, why, and the name of the condition that chose it.</summary>
    public event Action<Profile, ProfileChangeReason, string>? onProfileInUseChanged;

    /// <summary>A condition holds for this machine: its name, and whose it is.</summary>
    public event Action<string, ConditionSource>? onConditionMet;

    /// <summary>The adjustment was made anew: for which load of processor and graphics card, why, and the milliseconds behind it.</summary>
    public event Action<MobileStatus, MobileStatus, ActionGroupAppliedReason, float>? onActionGroupApplied;

    /// <summary>It is known how fast the machine is, or why it isn't.</summary>
    public event Action<string?, DetectionType>? onTierDetected;

    /// <summary>Nothing until <see cref="Init"/>.</summary>
    public ProfileManagerConfiguration? config { get; private set; }

    public DeviceSystemInfo systemInfo { get; private set; } = new(Runtime.Current.Device);

    public ProfileChangeReason lastProfileChangeReason { get; private set; }

    /// <summary>What the adjustment lays over the profile now.</summary>
    public ActionGroup actionGroup { get; private set; } = new();

    /// <summary>Milliseconds; 0 without a budget.</summary>
    public float frameBudget => cpu?.Milliseconds ?? 0;

    /// <summary>Set by whoever wants another one than the machine's own; that choice then stays.</summary>
    public Profile? profileInUse
    {
        get => inUse;
        set
        {
            if (value is not null)
            {
                Use(value, ProfileChangeReason.Forced, "");
            }
        }
    }

    public ProfileManagerSceneConfiguration? sceneConfiguration
    {
        get => scene;
        set
        {
            scene = value;
            if (config is not null)
            {
                if (scene is not null && lastProfileChangeReason != ProfileChangeReason.Forced)
                {
                    SetProfileFromConfiguration();
                }

                MergeActionGroups(ActionGroupAppliedReason.LoadedFromDisk);
                ApplyProfileInUse();
            }
        }
    }

    /// <param name="configuration">All profiles.</param>
    /// <param name="settings">What they set.</param>
    /// <param name="system">The machine.</param>
    /// <param name="folder">Where adjustments are kept. Without one nothing is adjusted: pictures and measurements stay the same.</param>
    public void Init(ProfileManagerConfiguration configuration, IQualitySettings settings, DeviceSystemInfo system, DataFolder? folder)
    {
        (config, qualitySettings, systemInfo, adjusts) = (configuration, settings, system, folder is not null);
        database = new AutoAdjustmentSettingsDatabase(folder, configuration);
    }

    /// <summary>The condition that holds for this machine: one of the scene, else one of the game.</summary>
    public ProfileCondition? GetConditionMetForDevice() =>
        scene?.profileConditions.Find(condition => condition.Evaluate(systemInfo))
        ?? config?.profileConditions.Find(condition => condition.Evaluate(systemInfo));

    public void SetProfileFromConfiguration()
    {
        if (GetConditionMetForDevice() is { profile: { } profile } condition)
        {
            var isOfScene = scene is not null && scene.profileConditions.Contains(condition);
            onConditionMet?.Invoke(condition.Name, isOfScene ? ConditionSource.SceneConfiguration : ConditionSource.BaseConfiguration);
            Use(profile, ProfileChangeReason.ConditionMet, condition.Name);
        }
    }

    /// <summary>Asks how fast the machine is. The answer may bring another profile.</summary>
    public void SetPerformanceTierDetector(PerformanceTierDetector? detector) => detector?.RequestTier(OnTierDetected);

    /// <summary>How fast the machine is was found out. A profile that somebody chose by hand stays.</summary>
    public void OnTierDetected(string? tierName, DetectionType detectionType)
    {
        if (systemInfo.deviceTier == (tierName ?? ""))
        {
            return;
        }

        systemInfo.deviceTier = tierName ?? "";
        if (lastProfileChangeReason != ProfileChangeReason.Forced)
        {
            SetProfileFromConfiguration();
        }

        onTierDetected?.Invoke(tierName, detectionType);
    }

    public MobileStatus GetMobileStatus(ProcessorType processor) => database?.GetMobileStatus(scene, processor) ?? MobileStatus.InBudget;

    /// <summary>Takes the times of a frame and adjusts the quality when it is time to.</summary>
    /// <param name="cpuMilliseconds">Of the processor, without what it waited.</param>
    /// <param name="gpuMilliseconds">Of drawing.</param>
    public void Update(float cpuMilliseconds, float gpuMilliseconds)
    {
        if (adjusts && cpu is not null && gpu is not null)
        {
            ChangeMobileStatus(ProcessorType.CPU, cpu.Add(cpuMilliseconds, GetMobileStatus(ProcessorType.CPU)), cpu.Average);
            ChangeMobileStatus(ProcessorType.GPU, gpu.Add(gpuMilliseconds, GetMobileStatus(ProcessorType.GPU)), gpu.Average);
        }
    }

    /// <summary>Adds steps to the load of a processor, as if they had been measured.</summary>
    public void ChangeMobileStatus(ProcessorType processor, int steps, float metricValue = 0)
    {
        var before = GetMobileStatus(processor);
        var now = (MobileStatus)Math.Clamp((int)before + steps, (int)MobileStatus.InBudget, (int)MobileStatus.CriticalLoad);
        if (now != before && database is not null)
        {
            database.SetMobileStatus(scene, processor, now);
            MergeActionGroups(processor == ProcessorType.CPU ? ActionGroupAppliedReason.CPU : ActionGroupAppliedReason.GPU, metricValue);
            ApplyProfileInUse();
        }
    }

    /// <summary>After a value of the profile has changed.</summary>
    public void ApplyProfileInUse()
    {
        if (inUse is null)
        {
            return;
        }

        var from = new ValueSource(inUse, actionGroup);
        foreach (var group in inUse.GetScalingGroupsRecursively())
        {
            group.Apply(from, qualitySettings);
            foreach (var volume in scene?.volumeProfiles ?? [])
            {
                group.Apply(from, volume);
            }
        }
    }

    private void Use(Profile profile, ProfileChangeReason reason, string condition)
    {
        lastProfileChangeReason = reason;
        if (profile == inUse)
        {
            return;
        }

        inUse = profile;
        MergeActionGroups(ActionGroupAppliedReason.LoadedFromDisk);
        ApplyProfileInUse();
        if (config?.actionGroupsConfiguration is { } actions)
        {
            var from = new ValueSource(profile, actionGroup);
            var budget = from.Get<GeneralScalingGroup, float>(group => group.frameBudget, FrameBudget.Of(
                from.Get<GeneralScalingGroup, VSync>(group => group.vSync, VSync.DontSync),
                from.Get<GeneralScalingGroup, TargetFPS>(group => group.targetFps, TargetFPS.DeviceMax)));
            (cpu, gpu) = (new FrameBudget(budget, actions), new FrameBudget(budget, actions));
        }

        onProfileInUseChanged?.Invoke(profile, reason, condition);
    }

    private void MergeActionGroups(ActionGroupAppliedReason reason, float metricValue = 0)
    {
        if (config?.actionGroupsConfiguration is not { } actions)
        {
            return;
        }

        var (ofCpu, ofGpu) = (GetMobileStatus(ProcessorType.CPU), GetMobileStatus(ProcessorType.GPU));
        actionGroup = new ActionGroup();
        actionGroup.Merge(actions.GetActionGroup(ProcessorType.CPU, ofCpu));
        actionGroup.Merge(actions.GetActionGroup(ProcessorType.GPU, ofGpu));
        if (ofCpu != MobileStatus.InBudget || ofGpu != MobileStatus.InBudget)
        {
            EngineLog.Info($"Mobile Status for Scene: {scene?.Guid} CPU: {ofCpu} GPU: {ofGpu}");
        }

        onActionGroupApplied?.Invoke(ofCpu, ofGpu, reason, metricValue);
    }
}
