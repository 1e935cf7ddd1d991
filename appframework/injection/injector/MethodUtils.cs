using System.Reflection;

namespace Orvane.Injection;

/// <summary>Makes callables of the members of a class. What a member throws arrives as it was thrown.</summary>
public static class MethodUtils
{
    public static ConstructorCall Constructor(ConstructorInfo constructor) =>
        () => constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, null, null);

    public static ParamsConstructorCall ParamsConstructor(ConstructorInfo constructor) =>
        parameters => constructor.Invoke(BindingFlags.DoNotWrapExceptions, null, parameters, null);

    public static MethodCall Method(MethodBase method) =>
        instance => method.Invoke(instance, BindingFlags.DoNotWrapExceptions, null, null, null);

    public static ParamsMethodCall ParamsMethod(MethodBase method) =>
        (instance, parameters) => method.Invoke(instance, BindingFlags.DoNotWrapExceptions, null, parameters, null);

    public static GetterCall Getter(FieldInfo field) => field.GetValue;

    public static SetterCall Setter(FieldInfo field) => field.SetValue;

    public static GetterCall? Getter(PropertyInfo property) => property.CanRead
        ? instance => property.GetValue(instance, BindingFlags.DoNotWrapExceptions, null, null, null)
        : null;

    public static SetterCall Setter(PropertyInfo property) =>
        (instance, value) => property.SetValue(instance, value, BindingFlags.DoNotWrapExceptions, null, null, null);
}
