using System.Runtime;

namespace Orvane.Core;

/// <summary>A listener that lives exactly as long as the object it calls, which this doesn't keep alive.</summary>
internal sealed class WeakDelegate<T>(T listener)
    where T : Delegate
{
    private DependentHandle handle = new(listener.Target, listener);

    ~WeakDelegate() => handle.Dispose();

    /// <summary>None once its object was collected or, for something of a scene, destroyed.</summary>
    public T? Listener => handle.TargetAndDependent is ({ } target, T listener) && Presence.IsPresent(target) ? listener : null;
}
