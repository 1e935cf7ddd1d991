using System.Collections.Concurrent;

namespace Orvane.Injection;

/// <summary>Looks at each class once. All containers of the program share one cache.</summary>
public class ReflectionCache
{
    private static readonly Lazy<ReflectionCache> Shared = new(() => new ReflectionCache());

    private readonly ConcurrentDictionary<Type, ReflectedClass> classes = new();
    private readonly IReflectionFactory reflectionFactory;

    public ReflectionCache() => reflectionFactory = ReflectionFactoryProvider();

    public static ReflectionCache GetInstance() => Shared.Value;

    public ReflectedClass GetClass(Type type)
    {
        Add(type);
        return classes[type];
    }

    public void Add(Type? type)
    {
        if (type is not null && !classes.ContainsKey(type))
        {
            classes.TryAdd(type, reflectionFactory.Create(type));
        }
    }

    /// <summary>Looks at the classes that a binder's bindings will need, so that their first request is quick.</summary>
    public void CacheFromBinder(Binder binder)
    {
        foreach (var binding in binder.GetBindings())
        {
            if (binding.InstanceType is BindingInstance.Singleton || binding is { InstanceType: BindingInstance.Transient, Value: Type })
            {
                Add(binding.GetValueType());
            }
        }
    }

    protected virtual IReflectionFactory ReflectionFactoryProvider() => new ReflectionFactory();
}
