using Orvane.Core;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;

namespace Zell.Clankers.Quality;

/// <summary>Remembers from one start to the next how far the quality was lowered, for each scene configuration.</summary>
public sealed class AutoAdjustmentSettingsDatabase
{
    private const string DataBaseFileName = "ProfileManagerMobileConditions.json";

    private readonly DataFolder? folder;
    private readonly Configurations configurations;
    private readonly AutoAdjustmentSettings settings;

    /// <param name="folder">Where the file is; without one nothing is read or kept.</param>
    /// <param name="configuration">Whose states these are.</param>
    public AutoAdjustmentSettingsDatabase(DataFolder? folder, ProfileManagerConfiguration configuration)
    {
        this.folder = folder;
        configurations = Read(folder);
        if (!configurations.settingsPerConfiguration.TryGetValue(configuration.Guid, out var known)
            || known.profileManagerConfigurationVersion != configuration.version)
        {
            known = new AutoAdjustmentSettings { profileManagerConfigurationVersion = configuration.version };
            configurations.settingsPerConfiguration[configuration.Guid] = known;
            Write();
        }

        settings = known;
    }

    public MobileStatus GetMobileStatus(ProfileManagerSceneConfiguration? scene, ProcessorType processor) =>
        settings.actionGroupsPerScene.TryGetValue(KeyOf(scene), out var own) && own.sceneConfigurationVersion == (scene?.version ?? 0)
            ? (MobileStatus)Math.Clamp((int)(processor == ProcessorType.CPU ? own.cpuStatus : own.gpuStatus), 0, (int)MobileStatus.CriticalLoad)
            : MobileStatus.InBudget;

    public void SetMobileStatus(ProfileManagerSceneConfiguration? scene, ProcessorType processor, MobileStatus status)
    {
        if (!settings.actionGroupsPerScene.TryGetValue(KeyOf(scene), out var own))
        {
            settings.actionGroupsPerScene[KeyOf(scene)] = own = new ActionGroupsSettings();
        }

        own.sceneConfigurationVersion = scene?.version ?? 0;
        own.cpuStatus = processor == ProcessorType.CPU ? status : own.cpuStatus;
        own.gpuStatus = processor == ProcessorType.GPU ? status : own.gpuStatus;
        Write();
    }

    private static string KeyOf(ProfileManagerSceneConfiguration? scene) => scene?.Guid ?? "0";

    private static Configurations Read(DataFolder? folder)
    {
        if (folder is null)
        {
            return new Configurations();
        }

        try
        {
            if (folder.ReadText(DataBaseFileName) is { } text
                && JsonSerializer.Deserialize<Configurations>(text) is { settingsPerConfiguration: not null } known
                && known.settingsPerConfiguration.Values.All(settings => settings?.actionGroupsPerScene is not null))
            {
                return known;
            }
        }
        catch (Exception exception) when (exception is not OutOfMemoryException)
        {
            EngineLog.Info(exception.Message);
        }

        EngineLog.Info("Creating a new auto-adjustment settings database, as there is no file for it");
        return new Configurations();
    }

    private void Write()
    {
        try
        {
            folder?.Write(DataBaseFileName, JsonSerializer.Serialize(configurations));
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Warning($"The adjusted quality can't be kept: {exception.Message}");
        }
    }

    private sealed class Configurations
    {
        public Dictionary<string, AutoAdjustmentSettings> settingsPerConfiguration = [];
    }

    private sealed class AutoAdjustmentSettings
    {
        public int profileManagerConfigurationVersion;
        public Dictionary<string, ActionGroupsSettings> actionGroupsPerScene = [];
    }

    private sealed class ActionGroupsSettings
    {
        public int sceneConfigurationVersion;
        public MobileStatus cpuStatus;
        public MobileStatus gpuStatus;
    }
}
