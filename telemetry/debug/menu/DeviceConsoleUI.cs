using System.Collections;
using Zell.Engine.Scenes;

namespace Zell.Debugging;

/// <summary>The panel that phones show. Here the menu takes its place, so it removes itself at once.</summary>
public sealed class DeviceConsoleUI : Behaviour, IStepRoutineExecutor
{
    public void ExecuteStepRoutine(IEnumerator routine)
    {
    }

    protected override void OnAwake() => Owner.Destroy();
}
