using System.Collections.Concurrent;
using System.Reflection;
using Zell.Engine.Content;

namespace Orvane.Flow;

/// <summary>
/// Sets the configurable properties of logic objects. A program may say how, class by class, in a derived asset; for the other
/// classes the properties with <see cref="StateConfigAttribute"/> are found by themselves.
/// </summary>
public abstract class StateMachineStateConfigRegistry : DataAsset
{
    private const BindingFlags Members = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly ConcurrentDictionary<Type, ClassConfigRegistry> ConfigRegistry = new();

    public static void AssignStateConfig(IReadOnlyDictionary<string, State.StateConfigItem> configData, object target)
    {
        if (ConfigRegistry.TryGetValue(target.GetType(), out var registry))
        {
            registry.AssignStateConfig(configData, target);
            return;
        }

        foreach (var property in target.GetType().GetProperties(Members))
        {
            if (property.GetCustomAttribute<StateConfigAttribute>(inherit: false) is { } mark)
            {
                property.SetValue(target, ValueOf(property, configData.GetValueOrDefault(property.Name), mark.DefaultValue));
            }
        }
    }

    /// <summary>Replaces all that is known by what <see cref="Fill"/> registers.</summary>
    protected override void OnLoaded()
    {
        ConfigRegistry.Clear();
        Fill();
    }

    /// <summary>Calls <see cref="Register"/> for each class with configuration.</summary>
    protected abstract void Fill();

    protected static void Register(Type logicClass, ClassConfigRegistry registry) => ConfigRegistry[logicClass] = registry;

    private static object? ValueOf(PropertyInfo property, State.StateConfigItem? item, string defaultValue)
    {
        if (item is not null && property.PropertyType.IsAssignableFrom(item.Type))
        {
            return item.Value;
        }

        var text = item?.Type == typeof(string) ? item.Value as string ?? "" : defaultValue;
        return SimpleStringTypeConverter.Convert(property.PropertyType, text);
    }
}

/// <summary>The configurable properties of a class.</summary>
public sealed class ClassConfigRegistry
{
    private readonly List<ClassConfigEntry> entries = [];

    public void AddConfigEntry(ClassConfigEntry entry) => entries.Add(entry);

    public void AssignStateConfig(IReadOnlyDictionary<string, State.StateConfigItem> configData, object target)
    {
        foreach (var entry in entries)
        {
            if ((configData.TryGetValue(entry.Name, out var item) ? item.Value : entry.Default) is { } value)
            {
                entry.Assigner(target, value);
            }
        }
    }
}

/// <param name="Name">The key in the configuration, which is the name of the property.</param>
/// <param name="Assigner">Sets the property of the first argument to the second.</param>
/// <param name="Default">For states that configure none; without one the property is left alone.</param>
public sealed record ClassConfigEntry(string Name, Action<object, object> Assigner, object? Default);
