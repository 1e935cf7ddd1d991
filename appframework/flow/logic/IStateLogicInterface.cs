namespace Orvane.Flow;

/// <summary>What a state offers its logic: ways out, shared objects and its configuration.</summary>
/// <remarks>
/// Dynamic data is read from the nearest state upwards that has it. It is written to the state itself or, with lookInParent, to
/// the nearest that has the name already. Named data goes when its state is unloaded. Context data belongs to the whole machine.
/// </remarks>
public interface IStateLogicInterface
{
    void SendSignal(int outPortIndex);

    void SendSignal(string outPointName);

    void SetDynamicData(string name, object? value, bool lookInParent);

    void SetDynamicData<T>(T value, bool lookInParent);

    void SetDynamicData(Type type, object? value, bool lookInParent);

    /// <summary>Adds to the list of that name.</summary>
    void AddDynamicData(string name, object? value, bool lookInParent);

    /// <summary>Adds to the map of that name.</summary>
    void AddKeyedDynamicData(string name, string key, object? value, bool lookInParent);

    object? GetDynamicData(string name);

    T? GetDynamicData<T>();

    IList<object?>? GetDynamicDataList(string name);

    IDictionary<string, object?>? GetDynamicDataKeyed(string name);

    void SetContextDynamicData(string name, object? value);

    void SetContextDynamicData<T>(T value);

    void SetContextDynamicData(Type type, object? value);

    void AddContextDynamicData(string name, object? value);

    void AddContextKeyedDynamicData(string name, string key, object? value);

    object? GetContextDynamicData(string name);

    T? GetContextDynamicData<T>();

    IList<object?>? GetContextDynamicDataList(string name);

    IDictionary<string, object?>? GetContextDynamicDataKeyed(string name);

    object? GetStateConfig(string key);

    Type? GetStateConfigType(string key);

    /// <summary>The configuration value, or the default if there is none of that type.</summary>
    T GetStateConfigTyped<T>(string key, T defaultValue);

    string GetInputName(int index);

    string GetOutputName(int index);
}
