namespace Orvane.Flow;

public partial class State
{
    private readonly NamedData dynamicData = [];
    private readonly Dictionary<Type, object?> typedDynamicData = [];

    public void SetDynamicData(string name, object? value, bool lookInParent) => TargetOf(name, lookInParent)[name] = value;

    public void SetDynamicData<T>(T value, bool lookInParent) => SetDynamicData(typeof(T), value, lookInParent);

    public void SetDynamicData(Type type, object? value, bool lookInParent)
    {
        var target = this;
        for (var state = this; lookInParent && state is not null; state = state.parent)
        {
            if (state.typedDynamicData.ContainsKey(type))
            {
                target = state;
                break;
            }
        }

        target.typedDynamicData[type] = value;
    }

    public void AddDynamicData(string name, object? value, bool lookInParent) => TargetOf(name, lookInParent).AddToList(name, value);

    public void AddKeyedDynamicData(string name, string key, object? value, bool lookInParent) =>
        TargetOf(name, lookInParent).AddKeyed(name, key, value);

    public object? GetDynamicData(string name) =>
        dynamicData.TryGetValue(name, out var value) ? value : parent?.GetDynamicData(name);

    public T? GetDynamicData<T>()
    {
        if (typedDynamicData.TryGetValue(typeof(T), out var value))
        {
            return value is T wanted ? wanted : default;
        }

        return parent is null ? default : parent.GetDynamicData<T>();
    }

    public IList<object?>? GetDynamicDataList(string name) =>
        dynamicData.GetValueOrNone(name) as List<object?> ?? parent?.GetDynamicDataList(name);

    public IDictionary<string, object?>? GetDynamicDataKeyed(string name) =>
        dynamicData.GetValueOrNone(name) as Dictionary<string, object?> ?? parent?.GetDynamicDataKeyed(name);

    public void SetContextDynamicData(string name, object? value) => context.DynamicData[name] = value;

    public void SetContextDynamicData<T>(T value) => SetContextDynamicData(typeof(T), value);

    public void SetContextDynamicData(Type type, object? value) => context.TypedDynamicData[type] = value;

    public void AddContextDynamicData(string name, object? value) => context.DynamicData.AddToList(name, value);

    public void AddContextKeyedDynamicData(string name, string key, object? value) => context.DynamicData.AddKeyed(name, key, value);

    public object? GetContextDynamicData(string name) => context.DynamicData.GetValueOrNone(name);

    public T? GetContextDynamicData<T>() =>
        context.TypedDynamicData.TryGetValue(typeof(T), out var value) && value is T wanted ? wanted : default;

    public IList<object?>? GetContextDynamicDataList(string name) => GetContextDynamicData(name) as List<object?>;

    public IDictionary<string, object?>? GetContextDynamicDataKeyed(string name) =>
        GetContextDynamicData(name) as Dictionary<string, object?>;

    /// <summary>Where a value of that name goes: to the nearest state that has one already, if others may, else here.</summary>
    private NamedData TargetOf(string name, bool lookInParent)
    {
        for (var state = this; lookInParent && state is not null; state = state.parent)
        {
            if (state.dynamicData.ContainsKey(name))
            {
                return state.dynamicData;
            }
        }

        return dynamicData;
    }
}
