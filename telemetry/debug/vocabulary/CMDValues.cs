using System.Globalization;
using System.Reflection;

namespace Zell.Debugging;

/// <summary>Reads what a mark is on.</summary>
public interface ICMDValueProvider
{
    object? Value { get; }
}

/// <summary>A mark on a field or property.</summary>
/// <param name="label">What stands there; else the member's name.</param>
/// <param name="order">Its place in the group; equal ones stand as declared.</param>
/// <param name="groupPath">The group, with those around it: "/Quality/Shadows".</param>
/// <param name="isVisibleFunc">The name of a boolean member that decides whether it is shown.</param>
/// <param name="context">What it belongs to.</param>
public abstract class CMDValue(string? label, int order, string? groupPath, string? isVisibleFunc, string? context)
    : CMDWidget(order, groupPath, isVisibleFunc, context), ICMDValueProvider
{
    public string? label { get; } = label;

    public virtual object? Value => Read();

    internal MemberInfo? Member { get; set; }

    internal Type? ValueType => (Member as FieldInfo)?.FieldType ?? (Member as PropertyInfo)?.PropertyType;

    internal void Write(object value)
    {
        (Member as FieldInfo)?.SetValue(ObjectInstance, value);
        (Member as PropertyInfo)?.SetValue(ObjectInstance, value);
    }

    protected object? Read() => Member switch
    {
        FieldInfo field => field.GetValue(ObjectInstance),
        PropertyInfo property => property.GetValue(ObjectInstance),
        _ => throw new InvalidOperationException($"{GetType().Name} used in non-valid object"),
    };
}

/// <summary>A value to read.</summary>
/// <inheritdoc/>
public sealed class CMDLabel(
    string? label = null, int order = 0, string? groupPath = null, string? isVisibleFunc = null, string? context = null)
    : CMDValue(label, order, groupPath, isVisibleFunc, context);

/// <summary>A number, or one of the values of an enumeration.</summary>
/// <inheritdoc/>
public sealed class CMDDropdown(
    string? label = null, int order = 0, string? groupPath = null, string? isVisibleFunc = null, string? context = null)
    : CMDValue(label, order, groupPath, isVisibleFunc, context)
{
    public override object? Value => Convert.ToInt32(Read(), CultureInfo.InvariantCulture);
}

/// <summary>A boolean to switch.</summary>
/// <inheritdoc/>
public sealed class CMDToggle(
    string? label = null, int order = 0, string? groupPath = null, string? isVisibleFunc = null, string? context = null)
    : CMDValue(label, order, groupPath, isVisibleFunc, context)
{
    public override object? Value => Read() as bool?
        ?? throw new InvalidOperationException(
            $"CMDToggle used in non-boolean {(Member is FieldInfo ? "field" : "property")} ({Member!.Name})!");
}
