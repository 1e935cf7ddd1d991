/*
 * Creates the native task queue and lets the program drive it: ProcessTasks calls the SDK's
 * function on the thread that calls it.
 */
namespace Zell.Vantor.Modules;

/// <summary>
/// Found by position: process_tasks must stay third.
/// </summary>
internal readonly record struct TaskQueueApi(
    nint create_task_handler_instance,
    nint close_task_handler_instance,
    nint process_tasks,
    nint get_queue_status,
    nint add_task,
    nint add_blocking_task,
    nint cancel_task);

internal readonly record struct TaskQueueConfig(
    nint performanceDataFilename, BlittableBoolean performanceDataAppendToExisting, nint performanceDataSectionLabel);

public sealed class TaskQueue : VantorModule, ITaskQueue
{
    private readonly NativeModule<TaskQueueApi> nativeInstance;

    public unsafe TaskQueue(Logger? logger, Assert? assert)
        : base("TaskQueue")
    {
        using var none = new NativeText("");
        var configuration = new TaskQueueConfig(none.Address, (BlittableBoolean)false, none.Address);
        // The configuration lies on the stack, so its address is good only during this
        // constructor.
        nativeInstance = Create<NativeModule<TaskQueueApi>>(logger, assert, (nint)(&configuration));
    }

    public unsafe void ProcessTasks() =>
        ((delegate* unmanaged[Cdecl]<nint, void>)nativeInstance.api.process_tasks)(nativeInstance.state.impl);
}
