using System.Reflection;

namespace Orvane.Injection;

public interface IReflectionFactory
{
    ReflectedClass Create(Type type);
}

/// <summary>Finds what <see cref="InjectAttribute"/> marks, in a class and, but for private members, in its bases.</summary>
public class ReflectionFactory : IReflectionFactory
{
    private const BindingFlags Instance = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    public ReflectedClass Create(Type type)
    {
        var constructor = ChooseConstructor(type);
        var parameters = constructor is null ? [] : Parameters(constructor);
        return new ReflectedClass(type)
        {
            Constructor = constructor is null || parameters.Length > 0 ? null : MethodUtils.Constructor(constructor),
            ParamsConstructor = constructor is null || parameters.Length == 0 ? null : MethodUtils.ParamsConstructor(constructor),
            ConstructorParameters = parameters,
            Methods = [.. Marked(type, type.GetMethods(Instance)).Select(Describe)],
            Properties = [.. Marked(type, type.GetProperties(Instance | BindingFlags.Static)).Select(WithAllAccessors).Select(Describe)],
            Fields = [.. Marked(type, type.GetFields(Instance | BindingFlags.Static)).Select(Describe)],
        };
    }

    /// <summary>The only one; of several the marked one, else the one with the fewest parameters.</summary>
    private static ConstructorInfo? ChooseConstructor(Type type)
    {
        var constructors = type.GetConstructors(Instance).OrderBy(constructor => constructor.MetadataToken).ToList();
        return constructors.Find(constructor => constructor.IsDefined(typeof(InjectAttribute)))
            ?? constructors.MinBy(constructor => constructor.GetParameters().Length);
    }

    /// <summary>The marked members in the order of their declaration, the class's own before the inherited ones.</summary>
    private static IEnumerable<T> Marked<T>(Type type, T[] members)
        where T : MemberInfo => members
            .Where(member => member.IsDefined(typeof(InjectAttribute)))
            .OrderBy(member => Distance(type, member.DeclaringType!))
            .ThenBy(member => member.MetadataToken);

    private static int Distance(Type? type, Type ancestor)
    {
        var distance = 0;
        for (; type != ancestor; type = type!.BaseType)
        {
            distance++;
        }

        return distance;
    }

    private static ParameterInfo[] Parameters(MethodBase method) =>
        [.. method.GetParameters().Select(parameter => new ParameterInfo(
            parameter.ParameterType, parameter.Name!, parameter.GetCustomAttribute<InjectAttribute>()?.Identifier))];

    private static MethodInfo Describe(System.Reflection.MethodInfo method)
    {
        var parameters = Parameters(method);
        return parameters.Length == 0
            ? new MethodInfo(method.Name, MethodUtils.Method(method), null, parameters)
            : new MethodInfo(method.Name, null, MethodUtils.ParamsMethod(method), parameters);
    }

    /// <summary>An inherited property hides its private setter; the class that declares it shows it.</summary>
    private static PropertyInfo WithAllAccessors(PropertyInfo property) => property.DeclaringType == property.ReflectedType
        ? property
        : property.DeclaringType!.GetProperties(Instance).First(declared => declared.MetadataToken == property.MetadataToken);

    private static AcessorInfo Describe(PropertyInfo property) =>
        new(property.PropertyType, property.Name, IdentifierOf(property), MethodUtils.Getter(property), MethodUtils.Setter(property));

    private static AcessorInfo Describe(FieldInfo field) =>
        new(field.FieldType, field.Name, IdentifierOf(field), MethodUtils.Getter(field), MethodUtils.Setter(field));

    private static object? IdentifierOf(MemberInfo member) => member.GetCustomAttribute<InjectAttribute>()!.Identifier;
}
