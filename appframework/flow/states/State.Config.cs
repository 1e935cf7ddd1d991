namespace Orvane.Flow;

public partial class State
{
    private readonly Dictionary<string, StateConfigItem> stateConfig = [];

    public object? GetStateConfig(string key) => stateConfig.GetValueOrDefault(key)?.Value;

    public Type? GetStateConfigType(string key) => stateConfig.GetValueOrDefault(key)?.Type;

    public T GetStateConfigTyped<T>(string key, T defaultValue) =>
        stateConfig.TryGetValue(key, out var item) && item.Value is not null && typeof(T).IsAssignableFrom(item.Type)
            ? (T)item.Value
            : defaultValue;

    /// <summary>A configuration value for the logic, with the type that it was written as.</summary>
    public sealed record StateConfigItem(Type? Type, object? Value);
}
