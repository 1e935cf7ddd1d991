namespace Orvane.Injection;

public class BindingFactory(Binder binder, Type bindingType) : IBindingFactory
{
    public Binder Binder { get; } = binder;

    public Type BindingType { get; } = bindingType;

    public IBindingConditionFactory ToSingleton<T>() => ToSingleton(typeof(T));

    public IBindingConditionFactory ToSingleton() => AddBinding(BindingType, BindingInstance.Singleton);

    public virtual IBindingConditionFactory ToSingleton(Type type)
    {
        CheckIsAssignable(type);
        return AddBinding(type, BindingInstance.Singleton);
    }

    public virtual IBindingConditionFactory ToTransient(Type type)
    {
        CheckIsAssignable(type);
        return AddBinding(type, BindingInstance.Transient);
    }

    public IBindingConditionFactory ToInstance<T>(T instance) => ToInstance(typeof(T), instance);

    public virtual IBindingConditionFactory ToInstance(Type type, object? instance)
    {
        CheckIsAssignable(type);
        return instance is not null && TypeUtils.IsAssignable(type, instance.GetType())
            ? AddBinding(instance, BindingInstance.Singleton)
            : throw new BindingException("The instance is not of the given type.");
    }

    public virtual IBindingConditionFactory AddBinding(object? value, BindingInstance instanceType)
    {
        var binding = new BindingInfo(BindingType, value, instanceType);
        Binder.AddBinding(binding);
        return CreateBindingConditionFactoryProvider(binding);
    }

    protected virtual IBindingConditionFactory CreateBindingConditionFactoryProvider(BindingInfo binding) =>
        new SingleBindingConditionFactory(binding, Binder);

    private void CheckIsAssignable(Type type)
    {
        if (!TypeUtils.IsAssignable(BindingType, type))
        {
            throw new BindingException("The related type is not assignable from the source type.");
        }
    }
}
