namespace Orvane.Injection;

/// <summary>Holds bindings, answers requests by them and builds what is missing: what an application wires itself with.</summary>
public class InjectionContainer : Injector, IDisposable
{
    private readonly List<IContainerExtension> extensions = [];
    private bool isInitialized;

    /// <param name="identifier">The container's name.</param>
    /// <param name="parentContainer">Asked for the types that nothing is bound to here.</param>
    public InjectionContainer(object? identifier, InjectionContainer? parentContainer = null)
        : this(identifier, ReflectionCache.GetInstance(), new Binder(), parentContainer)
    {
    }

    public InjectionContainer(object? identifier, ReflectionCache cache, Binder binder, InjectionContainer? parentContainer = null)
        : base(cache, binder, parentContainer)
    {
        Identifier = identifier;
        Bind<InjectionContainer>().ToInstance(this);
    }

    public event BindingAddedHandler? BeforeAddBinding
    {
        add => Binder.BeforeAddBinding += value;
        remove => Binder.BeforeAddBinding -= value;
    }

    public event BindingAddedHandler? AfterAddBinding
    {
        add => Binder.AfterAddBinding += value;
        remove => Binder.AfterAddBinding -= value;
    }

    public object? Identifier { get; }

    /// <summary>Once, after the bindings are written: looks at their classes and initialises the extensions.</summary>
    public InjectionContainer Init()
    {
        if (!isInitialized)
        {
            isInitialized = true;
            Cache.CacheFromBinder(Binder);
            for (var i = 0; i < extensions.Count; i++)
            {
                extensions[i].Init(this);
            }
        }

        return this;
    }

    public IBindingFactory Bind<T>() => Binder.Bind<T>();

    public IBindingFactory Bind(Type type) => Binder.Bind(type);

    public void Unbind<T>() => Binder.Unbind<T>();

    public bool ContainsBindingFor<T>() => Binder.ContainsBindingFor<T>();

    /// <summary>Adds an extension, which may ask for injection like any class; nothing if one of this class is there.</summary>
    public InjectionContainer RegisterExtension<T>()
        where T : IContainerExtension
    {
        if (!HasExtension(typeof(T)))
        {
            Bind<T>().ToTransient(typeof(T));
            var extension = Resolve<T>();
            extensions.Add(extension);
            extension.OnRegister(this);
        }

        return this;
    }

    /// <summary>The extension of exactly that class, or none.</summary>
    public T? GetExtension<T>()
        where T : class, IContainerExtension => (T?)GetExtension(typeof(T));

    /// <inheritdoc cref="GetExtension{T}"/>
    public IContainerExtension? GetExtension(Type type) => extensions.Find(extension => extension.GetType() == type);

    public bool HasExtension(Type type) => GetExtension(type) is not null;

    /// <summary>Lets the extensions go. Only they can end what the container has made; without one for that it stays.</summary>
    public void Dispose()
    {
        foreach (var extension in extensions)
        {
            extension.OnUnregister(this);
        }

        extensions.Clear();
        GC.SuppressFinalize(this);
    }
}
