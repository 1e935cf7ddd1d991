using System.Collections;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Orvane.Core;

/// <summary>The start-up step that makes the configurations available; it stands before the steps that read them.</summary>
[Authored]
public sealed class ConfigurationProviderInitializer : StartupInitializer
{
    private ConfigurationProvider? configurationProvider;

    /// <summary>The template of an object with a <see cref="ConfigurationProvider"/>.</summary>
    public SceneObject? ConfigurationProviderPrefab { get; set; }

    public override IEnumerator? Init()
    {
        if (FindFault() is { } fault)
        {
            NotifyInitializationError(fault);
            return null;
        }

        configurationProvider = SceneObject.Instantiate(ConfigurationProviderPrefab!).Get<ConfigurationProvider>();
        return null;
    }

    public override void Destroy()
    {
        configurationProvider.OrNull()?.Destroy();
        configurationProvider = null;
    }

    /// <summary>What would keep the provider from answering; the steps behind this one rely on it.</summary>
    private string? FindFault()
    {
        if (ConfigurationProviderPrefab is null)
        {
            return "ConfigurationProvider Prefab reference is missing";
        }

        return ConfigurationProviderPrefab.IsActive && ConfigurationProviderPrefab.Get<ConfigurationProvider>() is { } provider
            ? provider.FindDuplicate()
            : $"'{ConfigurationProviderPrefab.Name}' has no ConfigurationProvider that is switched on.";
    }
}
