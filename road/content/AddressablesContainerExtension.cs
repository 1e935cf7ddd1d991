using System.Runtime.CompilerServices;
using Orvane.Injection;
using Zell.Engine;
using Zell.Engine.Content;

namespace Zell.Clankers.Road;

/// <summary>Stands in a binding for an asset that is still being loaded.</summary>
public abstract class AddressablesBinding
{
    /// <summary>Ends when the asset has taken this one's place; with the error if it couldn't be loaded.</summary>
    internal abstract Task Loading { get; }
}

public static class AddressablesBindingExtension
{
    /// <summary>Binds the type to the asset at the address. It loads at once; until it is here nobody may ask for it.</summary>
    public static IBindingConditionFactory ToAddressable<T>(this IBindingFactory bindingFactory, string address)
        where T : class
    {
        if (!bindingFactory.BindingType.IsAssignableFrom(typeof(T)))
        {
            throw new BindingException("The related type is not assignable from the source type.");
        }

        var loading = new Asset<T>();
        var condition = bindingFactory.AddBinding(loading, BindingInstance.Singleton);
        loading.Begin(address, condition.GetBinding());
        return condition;
    }

    private sealed class Asset<T> : AddressablesBinding
        where T : class
    {
        private readonly TaskCompletionSource loaded = new();

        internal override Task Loading => loaded.Task;

        public void Begin(string address, BindingInfo binding) => Runtime.Current.Content.Load<T>(address).Completed += load =>
        {
            binding.Value = load.Result;
            if (load.Error is { } error)
            {
                loaded.SetException(error);
            }
            else
            {
                loaded.SetResult();
            }
        };
    }
}

/// <summary>Lets whoever awaits it go on when all assets that a container binds are here.</summary>
public sealed class AddressablesContainerExtension : IContainerExtension
{
    private readonly List<Task> tasks = [];

    /// <exception cref="ContentException">One of them can't be loaded.</exception>
    public TaskAwaiter GetAwaiter() => Task.WhenAll(tasks).GetAwaiter();

    public void Init(InjectionContainer container)
    {
    }

    public void OnRegister(InjectionContainer container) => container.AfterAddBinding += OnAfterAddBinding;

    public void OnUnregister(InjectionContainer container) => container.AfterAddBinding -= OnAfterAddBinding;

    private void OnAfterAddBinding(Binder source, ref BindingInfo binding)
    {
        if (binding.Value is AddressablesBinding asset)
        {
            tasks.Add(asset.Loading);
        }
    }
}
