using Zell.Vantor;

namespace Zell.Clankers.Services;

public interface IApplicationSettingsApi
{
    void GetSettings(Action<List<ApplicationSettingDto>> onResponse, Action<ErrorResult> onError);

    void GetSettingsWithPrefix(string prefix, Action<List<ApplicationSettingDto>> onResponse, Action<ErrorResult> onError);
}

public sealed class ApplicationSettingsApi(IJsonRpc jsonRpc, string serverUrl) : JsonRpcApiBase(jsonRpc, serverUrl), IApplicationSettingsApi
{
    public void GetSettings(Action<List<ApplicationSettingDto>> onResponse, Action<ErrorResult> onError) =>
        Invoke("ApplicationSettingsApi.getSettings", onResponse, onError);

    public void GetSettingsWithPrefix(string prefix, Action<List<ApplicationSettingDto>> onResponse, Action<ErrorResult> onError) =>
        Invoke("ApplicationSettingsApi.getSettingsWithPrefix", onResponse, onError, prefix);
}
