using System.Collections.Concurrent;
using System.Reflection;

namespace Zell.Engine.Entities;

/// <summary>Renames the entities that a struct names, when those have moved to another world.</summary>
internal static class EntityNames
{
    private static readonly ConcurrentDictionary<Type, FieldInfo[]> Known = [];

    internal static bool AreIn(Type type) => type == typeof(Entity) || FieldsOf(type).Length > 0;

    /// <summary>The boxed value with new names; an entity without one becomes null.</summary>
    internal static object Rename(object value, Dictionary<Entity, Entity> names)
    {
        if (value is Entity entity)
        {
            return names.GetValueOrDefault(entity);
        }

        foreach (var field in FieldsOf(value.GetType()))
        {
            field.SetValue(value, Rename(field.GetValue(value)!, names));
        }

        return value;
    }

    /// <summary>The fields of a struct that are entities or hold some.</summary>
    private static FieldInfo[] FieldsOf(Type type) => Known.GetOrAdd(type, static type =>
        !type.IsValueType || type.IsPrimitive || type.IsEnum || type == typeof(Entity)
            ? []
            : [.. type.GetFields(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic).Where(field => AreIn(field.FieldType))]);
}
