namespace Orvane.Injection;

public enum BindingInstance
{
    /// <summary>A new object for each request.</summary>
    Transient,

    /// <summary>One object, made for the first request.</summary>
    Singleton,

    /// <summary>Each request asks an <see cref="IFactory"/>.</summary>
    Factory,
}

/// <summary>Makes the instances of a binding.</summary>
public interface IFactory
{
    object? Create();
}

/// <summary>
/// Says what answers a request for a type. Bindings are shared; a resolved singleton takes the place of its class in
/// <see cref="Value"/>.
/// </summary>
public class BindingInfo(Type type, object? value, BindingInstance instanceType, BindingInfo? originalBinding = null)
{
    private string[]? bindingTags;

    /// <summary>The requested type.</summary>
    public Type Type { get; set; } = type;

    /// <summary>A class to construct, the instance itself, a factory, or a record that an extension evaluates.</summary>
    public object? Value { get; set; } = value;

    public BindingInstance InstanceType { get; set; } = instanceType;

    /// <summary>The name under which the binding answers; requests without a name pass it over.</summary>
    public object? Identifier { get; set; }

    public BindingCondition? Condition { get; set; }

    public bool Eager { get; set; }

    /// <summary>The binding that this one was derived from.</summary>
    public BindingInfo? OriginalBinding { get; } = originalBinding;

    /// <summary>Reads those of the binding that this one was first derived from; writes its own.</summary>
    public string[]? Tags
    {
        get => OriginalBinding is null ? bindingTags : OriginalBinding.Tags;
        set => bindingTags = value;
    }

    public Type? GetValueType() => Value as Type ?? Value?.GetType();

    public override string ToString()
    {
        var kind = Value is null ? "-" : Value is Type ? "type" : $"instance [{Value.GetHashCode()}]";
        var tags = Tags is { Length: > 0 } some ? string.Join(",", some) : "[]";
        return $"Type: {Type.FullName}\nBound to: {Value ?? "-"} ({kind})\nBinding type: {InstanceType}\n"
            + $"Identifier: {Identifier ?? "-"}\nConditions: {(Condition is null ? "no" : "yes")}\nTags: {tags}\n";
    }
}
