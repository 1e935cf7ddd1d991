namespace Orvane.Injection;

/// <summary>Called around the storing of a binding. Before it, the binding may be changed, replaced or, by an exception, refused.</summary>
public delegate void BindingAddedHandler(Binder source, ref BindingInfo binding);

public delegate void BindingRemovedHandler(Binder source, Type type, IReadOnlyList<BindingInfo> bindings);

/// <summary>Holds the bindings of a container: for each type a list in the order in which they came.</summary>
public class Binder : IBindingCreator
{
    private readonly Dictionary<Type, List<BindingInfo>> typeBindings = [];

    public event BindingAddedHandler? BeforeAddBinding;

    public event BindingAddedHandler? AfterAddBinding;

    public event BindingRemovedHandler? BeforeRemoveBinding;

    public event BindingRemovedHandler? AfterRemoveBinding;

    public IBindingFactory Bind<T>() => Bind(typeof(T));

    /// <summary>Starts a binding; nothing is stored until it says what it binds to.</summary>
    public IBindingFactory Bind(Type type) => BindingFactoryProvider(type);

    public void AddBinding(BindingInfo binding)
    {
        if (binding is null)
        {
            throw new BinderException("There is no binding to be bound.");
        }

        if (binding.Value is Type { IsInterface: true })
        {
            throw new BinderException("It's not possible to bind a key to an interface.");
        }

        BeforeAddBinding?.Invoke(this, ref binding);
        if (typeBindings.TryGetValue(binding.Type, out var bindings))
        {
            bindings.Add(binding);
        }
        else
        {
            typeBindings.Add(binding.Type, [binding]);
        }

        AfterAddBinding?.Invoke(this, ref binding);
    }

    public List<BindingInfo> GetBindings() => [.. typeBindings.Values.SelectMany(bindings => bindings)];

    /// <summary>The bindings of exactly that type, or none.</summary>
    public IReadOnlyList<BindingInfo>? GetBindingsFor(Type type) => typeBindings.GetValueOrDefault(type);

    public bool ContainsBindingFor<T>() => ContainsBindingFor(typeof(T));

    public bool ContainsBindingFor(Type type) => typeBindings.ContainsKey(type);

    public void Unbind<T>() => Unbind(typeof(T));

    /// <summary>
    /// Forgets a type that is bound here, and with it every other type that something of it is bound to: all bindings of such a
    /// type go.
    /// </summary>
    public void Unbind(Type type)
    {
        if (!typeBindings.ContainsKey(type))
        {
            return;
        }

        var removed = GetBindings().FindAll(binding => binding.Type == type || binding.GetValueType() == type);
        BeforeRemoveBinding?.Invoke(this, type, removed);
        foreach (var binding in removed)
        {
            typeBindings.Remove(binding.Type);
        }

        AfterRemoveBinding?.Invoke(this, type, removed);
    }

    protected virtual IBindingFactory BindingFactoryProvider(Type type) => new BindingFactory(this, type);
}
