namespace Orvane.Injection;

/// <summary>Called around the resolution of a type. It may set the result; answering false ends the resolution with it.</summary>
public delegate bool TypeResolutionHandler(
    Injector source, Type type, InjectionMember member, object? parentInstance, object? identifier, ref object? resolution);

/// <summary>May give the instance of a binding in its own way; none leaves it to the injector. The last handler's answer counts.</summary>
public delegate object? BindingEvaluationHandler(Injector source, ref BindingInfo binding);

/// <summary>Called with each instance that a binding gave.</summary>
public delegate void BindingResolutionHandler(Injector source, ref BindingInfo binding, ref object? instance);

/// <summary>Called around the injection of an object.</summary>
public delegate void InstanceInjectionHandler(Injector source, ref object instance, ReflectedClass reflectedClass);
