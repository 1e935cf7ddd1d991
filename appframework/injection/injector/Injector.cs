using Orvane.Core;

namespace Orvane.Injection;

/// <summary>
/// Answers requests for a type by the bindings of its own binder or, if that has none for the type, of its parents'. It builds
/// what is missing and fills what <see cref="InjectAttribute"/> marks.
/// </summary>
public class Injector(ReflectionCache cache, Binder binder, Injector? parentInjector)
{
    private readonly ParametersArrayPool parametersArrayPool = new();
    private readonly InjectionContextPool injectionContextPool = new();

    public event TypeResolutionHandler? BeforeResolve;

    public event TypeResolutionHandler? AfterResolve;

    public event BindingEvaluationHandler? BindingEvaluation;

    public event BindingResolutionHandler? BindingResolution;

    public event InstanceInjectionHandler? BeforeInject;

    public event InstanceInjectionHandler? AfterInject;

    protected ReflectionCache Cache => cache;

    protected Binder Binder => binder;

    public T Resolve<T>() => (T)Resolve(typeof(T));

    public object Resolve(Type type) => Resolve(type, InjectionMember.None, null, null, null, null);

    /// <summary>The first instance that one of the type's bindings gives, in their order.</summary>
    /// <param name="type">What is wanted.</param>
    /// <param name="member">Where the value will go; this and the next three are for conditions.</param>
    /// <param name="memberName">The name of the field, property or parameter.</param>
    /// <param name="parentInstance">The object that needs the value.</param>
    /// <param name="parentType">The class of the object that needs the value.</param>
    /// <param name="identifier">The name that the binding must have; without one only nameless bindings answer.</param>
    public object Resolve(
        Type type, InjectionMember member, string? memberName, object? parentInstance, Type? parentType, object? identifier)
    {
        var request = new Request(type, member, memberName, parentInstance, parentType, identifier);
        object? resolution = null;
        if (!Ask(BeforeResolve, request, ref resolution))
        {
            return resolution!;
        }

        var bindings = GetBindingsFor(type) ?? throw new InjectorException($"Trying to resolve a non-bound type \"{type}\".");
        for (var i = 0; i < bindings.Count; i++)
        {
            if (ResolveBinding(bindings[i], request) is { } instance)
            {
                resolution = instance;
                break;
            }
        }

        if (!Ask(AfterResolve, request, ref resolution))
        {
            return resolution!;
        }

        return resolution ?? throw new InjectorException($"Unable to resolve type \"{type}\" when injecting into \"{parentType}\"");
    }

    /// <summary>An array with an element from each binding of the element type that gives one.</summary>
    /// <inheritdoc cref="Resolve(Type, InjectionMember, string, object, Type, object)"/>
    public Array ResolveMultiple(
        Type type, InjectionMember member, string? memberName, object? parentInstance, Type? parentType, object? identifier)
    {
        var request = new Request(type, member, memberName, parentInstance, parentType, identifier);
        object? resolution = null;
        if (!Ask(BeforeResolve, request, ref resolution))
        {
            return (Array)resolution!;
        }

        var elementType = type.GetElementType()!;
        var bindings = GetBindingsFor(elementType) ?? throw new InjectorException($"Trying to resolve a non-bound type \"{type}\".");
        var instances = new List<object>();
        for (var i = 0; i < bindings.Count; i++)
        {
            if (ResolveBinding(bindings[i], request) is { } instance)
            {
                instances.Add(instance);
            }
        }

        var array = Array.CreateInstance(elementType, instances.Count);
        ((System.Collections.ICollection)instances).CopyTo(array, 0);
        resolution = array;
        Ask(AfterResolve, request, ref resolution);
        return (Array)resolution!;
    }

    /// <summary>The bindings of the nearest container that has any for the type: they hide those further up.</summary>
    public IReadOnlyList<BindingInfo>? GetBindingsFor(Type type) => binder.GetBindingsFor(type) ?? parentInjector?.GetBindingsFor(type);

    /// <summary>Fills what is marked in an object. What holds a value already is left alone.</summary>
    public T Inject<T>(T instance)
        where T : class => (T)Inject((object)instance);

    public object Inject(object instance) => Inject(instance, cache.GetClass(instance.GetType()));

    public object Inject(object instance, ReflectedClass reflectedClass)
    {
        BeforeInject?.Invoke(this, ref instance, reflectedClass);
        foreach (var field in reflectedClass.Fields)
        {
            Fill(instance, reflectedClass.Type, field, InjectionMember.Field);
        }

        foreach (var property in reflectedClass.Properties)
        {
            Fill(instance, reflectedClass.Type, property, InjectionMember.Property);
        }

        foreach (var method in reflectedClass.Methods)
        {
            Call(instance, reflectedClass.Type, method);
        }

        AfterInject?.Invoke(this, ref instance, reflectedClass);
        return instance;
    }

    /// <summary>Builds and injects an object of a class, whether it is bound or not.</summary>
    public object Instantiate(Type type)
    {
        if (type.IsInterface)
        {
            throw new InjectorException($"Interface \"{type}\" cannot be instantiated.");
        }

        var reflectedClass = cache.GetClass(type);
        return Inject(Construct(reflectedClass), reflectedClass);
    }

    private static string FailureOf(string member, string name, object instance, Exception cause) =>
        $"Unable to inject on {member} {name} at object {instance.GetType()}.\nCaused by: {cause.Message}";

    private object? ResolveBinding(BindingInfo binding, in Request request)
    {
        if (!MeetsCondition(binding, request) || !Equals(binding.Identifier, request.Identifier))
        {
            return null;
        }

        var instance = BindingEvaluation?.Invoke(this, ref binding) ?? Evaluate(binding);
        BindingResolution?.Invoke(this, ref binding, ref instance);
        return instance;
    }

    private bool MeetsCondition(BindingInfo binding, in Request request)
    {
        if (binding.Condition is not { } condition)
        {
            return true;
        }

        var context = injectionContextPool.Rent();
        context.Member = request.Member;
        context.MemberType = request.Type;
        context.MemberName = request.MemberName;
        context.Identifier = request.Identifier;
        context.ParentType = request.ParentType;
        context.ParentInstance = request.ParentInstance;
        context.InjectType = binding.Type;
        try
        {
            return condition(context);
        }
        finally
        {
            injectionContextPool.Return(context);
        }
    }

    private object? Evaluate(BindingInfo binding)
    {
        if (binding.InstanceType == BindingInstance.Transient)
        {
            return Build(binding);
        }

        if (binding.Value is Type)
        {
            binding.Value = Build(binding);
        }

        return binding.InstanceType == BindingInstance.Factory ? ((IFactory)binding.Value!).Create() : binding.Value;
    }

    private object Build(BindingInfo binding)
    {
        BindingCircle.Enter(binding);
        try
        {
            return Instantiate((Type)binding.Value!);
        }
        finally
        {
            BindingCircle.Leave();
        }
    }

    private object Construct(ReflectedClass reflectedClass)
    {
        if (reflectedClass.Constructor is { } constructor)
        {
            return constructor();
        }

        if (reflectedClass.ParamsConstructor is not { } paramsConstructor)
        {
            throw new InjectorException($"There are no constructors on the type \"{reflectedClass.Type}\".");
        }

        var parameters = parametersArrayPool.Rent(reflectedClass.ConstructorParameters.Length);
        try
        {
            ResolveAll(reflectedClass.ConstructorParameters, parameters, InjectionMember.Constructor, null, reflectedClass.Type);
            return paramsConstructor(parameters);
        }
        catch (Exception exception)
        {
            throw new InjectorException($"Unable to instanciate class {reflectedClass.Type}.\nCaused by: {exception.Message}");
        }
        finally
        {
            parametersArrayPool.Return(parameters);
        }
    }

    private void Fill(object instance, Type type, AcessorInfo member, InjectionMember kind)
    {
        try
        {
            if (!Presence.IsPresent(member.Getter?.Invoke(instance)))
            {
                member.Setter(instance, Resolve(member, kind, instance, type));
            }
        }
        catch (Exception exception)
        {
            var kindName = kind == InjectionMember.Field ? "field" : "property";
            throw new InjectorException(FailureOf(kindName, member.Name, instance, exception), exception);
        }
    }

    private void Call(object instance, Type type, MethodInfo method)
    {
        var parameters = parametersArrayPool.Rent(method.Parameters.Length);
        try
        {
            ResolveAll(method.Parameters, parameters, InjectionMember.Method, instance, type);
            method.Method?.Invoke(instance);
            method.ParamsMethod?.Invoke(instance, parameters);
        }
        catch (Exception exception)
        {
            throw new InjectorException(FailureOf("method", method.Name, instance, exception), exception);
        }
        finally
        {
            parametersArrayPool.Return(parameters);
        }
    }

    private void ResolveAll(ParameterInfo[] wanted, object?[] values, InjectionMember member, object? parentInstance, Type parentType)
    {
        for (var i = 0; i < wanted.Length; i++)
        {
            values[i] = Resolve(wanted[i], member, parentInstance, parentType);
        }
    }

    private object Resolve(ParameterInfo wanted, InjectionMember member, object? parentInstance, Type parentType) => wanted.IsArray
        ? ResolveMultiple(wanted.Type, member, wanted.Name, parentInstance, parentType, wanted.Identifier)
        : Resolve(wanted.Type, member, wanted.Name, parentInstance, parentType, wanted.Identifier);

    /// <summary>Asks the handlers one by one until one says that the resolution is done.</summary>
    private bool Ask(TypeResolutionHandler? handlers, in Request request, ref object? resolution)
    {
        foreach (var handler in Delegate.EnumerateInvocationList(handlers))
        {
            if (!handler(this, request.Type, request.Member, request.ParentInstance, request.Identifier, ref resolution))
            {
                return false;
            }
        }

        return true;
    }

    private readonly record struct Request(
        Type Type, InjectionMember Member, string? MemberName, object? ParentInstance, Type? ParentType, object? Identifier);
}
