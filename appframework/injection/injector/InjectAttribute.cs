namespace Orvane.Injection;

/// <summary>
/// Marks what a container fills or calls: fields, properties, methods, and of several constructors the one to use. On a
/// parameter it only gives the name under which the value is asked for.
/// </summary>
[AttributeUsage(
    AttributeTargets.Constructor | AttributeTargets.Method | AttributeTargets.Parameter
    | AttributeTargets.Property | AttributeTargets.Field)]
public sealed class InjectAttribute(object? identifier = null) : Attribute
{
    public object? Identifier { get; } = identifier;
}
