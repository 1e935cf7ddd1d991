namespace Orvane.Injection;

/// <summary>Adds abilities to a container by listening to its events.</summary>
public interface IContainerExtension
{
    /// <summary>Once, when the container is initialised.</summary>
    void Init(InjectionContainer container);

    void OnRegister(InjectionContainer container);

    void OnUnregister(InjectionContainer container);
}
