using Orvane.Injection;
using Zell.Vantor;

namespace Zell.Clankers.Road;

/// <summary>Disposes what a container has made when the container goes, the youngest first. Modules of the SDK go with the SDK.</summary>
public sealed class DisposablesContainerExtension : IContainerExtension
{
    private readonly HashSet<BindingInfo> made = [];
    private readonly List<IDisposable> disposableSingletons = [];

    public void Init(InjectionContainer container)
    {
    }

    public void OnRegister(InjectionContainer container)
    {
        container.AfterAddBinding += OnAfterAddBinding;
        container.BindingResolution += OnBindingResolution;
    }

    public void OnUnregister(InjectionContainer container)
    {
        container.AfterAddBinding -= OnAfterAddBinding;
        container.BindingResolution -= OnBindingResolution;
        for (var i = disposableSingletons.Count - 1; i >= 0; i--)
        {
            disposableSingletons[i].Dispose();
        }

        disposableSingletons.Clear();
    }

    /// <summary>What is bound as an instance belongs to somebody else.</summary>
    private void OnAfterAddBinding(Binder source, ref BindingInfo binding)
    {
        if (binding is { InstanceType: BindingInstance.Singleton, Value: Type })
        {
            made.Add(binding);
        }
    }

    private void OnBindingResolution(Injector source, ref BindingInfo binding, ref object? instance)
    {
        if (instance is IDisposable disposable and not IVantorModule && made.Remove(binding))
        {
            disposableSingletons.Add(disposable);
        }
    }
}
