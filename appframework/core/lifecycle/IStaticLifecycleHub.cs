using System.Collections;
using Zell.Engine.Scenes;

namespace Orvane.Core;

/// <summary>What services that are plain objects need of the engine.</summary>
public interface IStaticLifecycleHub
{
    event Action LateUpdateSignal;

    event Action<bool> ApplicationPauseSignal;

    /// <summary>Starts a step routine; none if the hub is gone.</summary>
    Routine? StartStepRoutine(IEnumerator routine);

    void StopStepRoutine(Routine? handle);
}
