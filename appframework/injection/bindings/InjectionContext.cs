namespace Orvane.Injection;

/// <summary>Where a requested value will go.</summary>
public enum InjectionMember
{
    None,
    Constructor,
    Method,
    Field,
    Property,
}

/// <summary>Decides whether a binding answers a request. The context is reused afterwards: keep nothing of it.</summary>
public delegate bool BindingCondition(InjectionContext context);

/// <summary>A request as a condition sees it.</summary>
public sealed class InjectionContext
{
    public InjectionMember Member { get; set; }

    /// <summary>The requested type.</summary>
    public Type? MemberType { get; set; }

    /// <summary>The name of the field, property or parameter.</summary>
    public string? MemberName { get; set; }

    public object? Identifier { get; set; }

    /// <summary>The class of the object that needs the value.</summary>
    public Type? ParentType { get; set; }

    /// <summary>The object that needs the value; none while its constructor's parameters are resolved.</summary>
    public object? ParentInstance { get; set; }

    /// <summary>The type that the binding under test answers for.</summary>
    public Type? InjectType { get; set; }
}
