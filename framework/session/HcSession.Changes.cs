/*
 * Holds back changes to the world's systems until ExecuteWorldModifiers makes them, in the order
 * in which they were queued.
 */
namespace Zell.Halcyon.Session;

/// <summary>The queue of changes to the world's systems.</summary>
public sealed partial class HcSession
{
    private readonly Queue<WorldModifierTask> worldStructureModifiersQueue = [];

    public void QueueWorldModifier(IHcWorldModifier modifier, Action<IHcWorldModifier>? completedCallback = null)
    {
        RequireRunningOrDisposing();
        worldStructureModifiersQueue.Enqueue(new WorldModifierTask(modifier, completedCallback));
    }

    public void QueueWorldModifier(Action<IHcSession, IHcWorldModifyContext> action, Action<IHcWorldModifier>? completedCallback = null) =>
        QueueWorldModifier(new HcWorldModifierAction(action), completedCallback);

    private void ExecuteWorldModifiers()
    {
        // IsInitialised is read again before each task, so the loop stops, with the rest still
        // queued, once a task ends the session. Work that a modifier or callback queues is done in
        // the same run.
        while (IsInitialised && worldStructureModifiersQueue.TryDequeue(out var task))
        {
            // The callback follows only if this returns; the task has left the queue by then
            // either way.
            task.Modifier.Execute(this, halcyonWorldModifyContext!);
            task.Callback?.Invoke(task.Modifier);
        }
    }

    private readonly record struct WorldModifierTask(IHcWorldModifier Modifier, Action<IHcWorldModifier>? Callback);
}
