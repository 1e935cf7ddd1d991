/*
 * Sorts actions into the two task types and builds tasks for them. Brains use the type to find the
 * group that a task runs in, so it decides what can go on side by side. The factories fill only
 * the data they are given and leave the rest at its default; a new task is pending, and a time-out
 * of 0 lets it run without limit.
 */
using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Maths;

namespace Zell.Clankers.Bots;

/// <summary>Makes tasks for scripts.</summary>
public static class TaskUtils
{
    /// <summary>
    /// The arm for Attack has to come first, as the range below covers it too. None and undefined
    /// values throw.
    /// </summary>
    public static TaskType GetTaskType(Action action) => action switch
    {
        Action.Attack => TaskType.Gadget,
        > Action.None and <= Action.Teleport => TaskType.Navigation,
        _ => throw new ArgumentOutOfRangeException(nameof(action), action, "invalid action"),
    };

    public static Task CreateNavigateTask(Vector3 position, float tolerance, float timeOut) =>
        new(Action.Navigate, new ActionData { position = position, tolerance = tolerance, timeOut = timeOut });

    /// <summary>
    /// Sets a position but no target, so the place needn't belong to a drop zone entity.
    /// </summary>
    public static Task CreateDropOffTask(Vector3 position, float tolerance, float timeOut) =>
        new(Action.DropOff, new ActionData { position = position, tolerance = tolerance, timeOut = timeOut });

    public static Task CreateCollectTask(Entity target, float tolerance, float timeOut) =>
        new(Action.Collect, new ActionData { target = target, tolerance = tolerance, timeOut = timeOut });

    public static Task CreateChaseTask(Entity target, float tolerance, float timeOut) =>
        new(Action.Chase, new ActionData { target = target, tolerance = tolerance, timeOut = timeOut });

    public static Task CreateEvadeTask(Entity target, float tolerance, float timeOut) =>
        new(Action.Evade, new ActionData { target = target, tolerance = tolerance, timeOut = timeOut });

    /// <summary>
    /// Leaves the tolerance at 0.
    /// </summary>
    public static Task CreateAttackTask(Entity target, float timeOut) =>
        new(Action.Attack, new ActionData { target = target, timeOut = timeOut });

    public static Task CreateFollowPathTask(VertexPath path, float tolerance, float timeOut) =>
        new(Action.FollowPath, new ActionData { path = path, tolerance = tolerance, timeOut = timeOut });

    /// <summary>
    /// The direction is stored as the rotation that looks along it.
    /// </summary>
    public static Task CreateTeleportTask(Vector3 position, Vector3 direction, float timeOut) =>
        new(Action.Teleport, new ActionData { position = position, rotation = Quaternion.LookRotation(direction), timeOut = timeOut });

    /// <summary>A wait never times out.</summary>
    public static Task CreateWaitTask(float time) => new(Action.Wait, new ActionData { time = time });
}
