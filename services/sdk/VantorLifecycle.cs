/*
 * Drives the SDK from the engine's events: Init takes the modules and reports the start of the
 * app, after which each update runs the task queue and each gain of focus is reported, and a
 * module that is null, not made or disposed of is passed over.
 */
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Vantor;

/// <summary>Keeps the SDK going: each frame it hears what has come to its end.</summary>
public sealed class VantorLifecycle : Behaviour
{
    private ITaskQueue? taskQueue;
    private ILifecycleTracking? lifecycleTracking;

    public void Init(ITaskQueue? taskQueue, ILifecycleTracking? lifecycleTracking)
    {
        (this.taskQueue, this.lifecycleTracking) = (taskQueue, lifecycleTracking);
        if (lifecycleTracking is { IsNativeInstanceAvailable: true })
        {
            var noVersion = default(AppClientModuleVersion);
            lifecycleTracking.OnAppStart(VantorInitializer.ProgramVersion, "", "", ref noVersion, 0);
        }
    }

    protected override void OnAwake() => Owner.MoveTo(Runtime.Current.Scenes.Lasting);

    protected override void OnUpdate()
    {
        if (taskQueue is { IsNativeInstanceAvailable: true })
        {
            taskQueue.ProcessTasks();
        }
    }

    protected override void OnFocusChanged(bool hasFocus)
    {
        // Only gaining focus is passed on; losing it does nothing here.
        if (hasFocus && lifecycleTracking is { IsNativeInstanceAvailable: true })
        {
            lifecycleTracking.OnAppGotFocus();
        }
    }
}
