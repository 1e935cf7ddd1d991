namespace Orvane.Injection;

public delegate object ConstructorCall();

public delegate object ParamsConstructorCall(object?[] parameters);

public delegate void MethodCall(object instance);

public delegate void ParamsMethodCall(object instance, object?[] parameters);

public delegate object? GetterCall(object instance);

public delegate void SetterCall(object instance, object? value);

/// <summary>What a container knows of a class. At most one of the two constructors is set.</summary>
public sealed record ReflectedClass(Type Type)
{
    public ConstructorCall? Constructor { get; init; }

    public ParamsConstructorCall? ParamsConstructor { get; init; }

    public ParameterInfo[] ConstructorParameters { get; init; } = [];

    public MethodInfo[] Methods { get; init; } = [];

    public AcessorInfo[] Properties { get; init; } = [];

    public AcessorInfo[] Fields { get; init; } = [];
}

/// <summary>A value that is needed, and the name under which it is asked for.</summary>
public record ParameterInfo(Type Type, string Name, object? Identifier)
{
    public bool IsArray { get; } = Type.IsArray;
}

/// <summary>A field or property to fill. One without a getter is always written.</summary>
public sealed record AcessorInfo(Type Type, string Name, object? Identifier, GetterCall? Getter, SetterCall Setter)
    : ParameterInfo(Type, Name, Identifier);

/// <summary>A method to call. Exactly one of the two calls is set.</summary>
public sealed record MethodInfo(string Name, MethodCall? Method, ParamsMethodCall? ParamsMethod, ParameterInfo[] Parameters);
