/*
 * Holds a factory for each state type and uses them to fill up an observer. ApplyToObserver runs
 * in the order of registration and skips types already there, so states added by hand beforehand
 * win over the factories.
 */
namespace Zell.Halcyon.Session;

/// <summary>Says which states a new observer gets. Each is registered under its own type.</summary>
public class HcObserverArchetype
{
    private OrderedDictionary<Type, IHcObserverStateFactory> observerStateFactories = [];

    /// <summary>
    /// A second factory for the same T throws; remove the first one to replace it.
    /// </summary>
    public void AddObserverStateFactory<T>(IHcObserverStateFactory factory) where T : class, IHcObserverState =>
        observerStateFactories.Add(typeof(T), factory);

    public void AddObserverStateFactory<T, TFactory>() where T : class, IHcObserverState where TFactory : IHcObserverStateFactory, new() =>
        AddObserverStateFactory<T>(new TFactory());

    /// <summary>
    /// T is a class, so Func&lt;T&gt; passes as Func&lt;IHcObserverState&gt; by covariance.
    /// </summary>
    public void AddObserverStateFactory<T>(Func<T> func) where T : class, IHcObserverState =>
        AddObserverStateFactory<T>(new ObserverStateDelegateFactory(func));

    public void RemoveObserverStateFactory<T>() where T : class, IHcObserverState => observerStateFactories.Remove(typeof(T));

    /// <summary>Gives the observer the states that it lacks.</summary>
    public void ApplyToObserver(IHcSession session, IHcObserver observer)
    {
        foreach (var (type, factory) in observerStateFactories)
        {
            if (observer.GetObserverState(type) is null)
            {
                observer.AddObserverState(session, factory.Create());
            }
        }
    }

    /// <summary>
    /// Replaces all earlier registrations. The dictionary is copied, the factories are shared.
    /// </summary>
    public void CopyFrom(HcObserverArchetype archetype) => observerStateFactories = new(archetype.observerStateFactories);

    private sealed class ObserverStateDelegateFactory(Func<IHcObserverState> func) : IHcObserverStateFactory
    {
        public IHcObserverState Create() => func();
    }
}
