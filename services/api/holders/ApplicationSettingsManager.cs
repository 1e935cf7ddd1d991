using System.Globalization;
using Orvane.Core;
using Zell.Vantor;

namespace Zell.Clankers.Services;

/// <summary>Settings that are changed from afar while the game runs.</summary>
public sealed class ApplicationSettingsManager
{
    private static readonly Log<ApplicationSettingsManager> Log = new();

    private readonly RequestCycle<List<ApplicationSettingDto>> settings;

    public ApplicationSettingsManager(IJsonRpc jsonRpc, VantorRunConfiguration configuration, IdentityManager identityManager)
    {
        var api = new ApplicationSettingsApiWrapper(jsonRpc, configuration);
        settings = new(Log, "Error requesting application settings. Error: ", updateWaitSeconds: 180, retryWaitSeconds: 5, api.GetSettings);
        settings.RequestAfter(identityManager);
    }

    public event Action? OnApplicationSettingsUpdated
    {
        add => settings.Updated += value;
        remove => settings.Updated -= value;
    }

    public event Action? OnApplicationSettingsRequestFailed
    {
        add => settings.Failed += value;
        remove => settings.Failed -= value;
    }

    private List<ApplicationSettingDto> Held => settings.Reply!;

    public bool IsReady() => settings.Reply is not null;

    /// <inheritdoc cref="RequestCycle{T}.RetryNow"/>
    public void RetryNow() => settings.RetryNow();

    /// <summary>A setting as a value of another type.</summary>
    /// <exception cref="FormatException">Its text isn't one.</exception>
    public T GetSettingValue<T>(string settingName, T defaultValue)
        where T : notnull
    {
        if (Find(settingName) is { } setting)
        {
            return (T)Convert.ChangeType(setting.Value ?? "", typeof(T), CultureInfo.InvariantCulture);
        }

        Log.Warning($"Setting not found: {settingName}");
        return defaultValue;
    }

    public T? GetSettingReference<T>(string settingName)
        where T : class => Find(settingName)?.Value as T;

    private ApplicationSettingDto? Find(string settingName) => Held.Find(setting => setting.Name == settingName);
}
