using Zell.Engine;
using Zell.Engine.Scenes;

namespace Orvane.Core;

/// <summary>Holds the configurations of the environment, one of each class, for the whole program.</summary>
public sealed class ConfigurationProvider : Behaviour
{
    private static readonly SingleBehaviour<ConfigurationProvider> Single = new();

    private readonly Dictionary<Type, BaseGameConfig> configsLookup = [];
    private bool isInitialized;

    public static ConfigurationProvider? Instance => Single.Instance;

    public static bool IsInitialized => Instance is { isInitialized: true };

    public List<BaseGameConfig> Configs { get; set; } = [];

    /// <summary>The configuration of exactly that class, or none.</summary>
    public T? GetConfiguration<T>()
        where T : BaseGameConfig => configsLookup.GetValueOrDefault(typeof(T)) as T;

    /// <summary>Says which class has two configurations, if one has.</summary>
    internal string? FindDuplicate() => Configs.GroupBy(config => config.GetType()).FirstOrDefault(same => same.Skip(1).Any()) is { } same
        ? $"There are two configurations of the class {same.Key.Name}: {string.Join(", ", same.Select(config => $"'{config.Name}'"))}."
        : null;

    protected override void OnAwake()
    {
        if (Instance is not null)
        {
            Owner.Destroy();
            return;
        }

        Single.Instance = this;
        Owner.MoveTo(Runtime.Current.Scenes.Lasting);
        if (FindDuplicate() is { } fault)
        {
            throw new InvalidOperationException(fault);
        }

        foreach (var config in Configs)
        {
            configsLookup.Add(config.GetType(), config);
        }

        isInitialized = true;
    }
}
