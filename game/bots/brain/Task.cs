using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Entities;

namespace Zell.Clankers.Bots;

/// <summary>What an action needs to know; each uses what concerns it.</summary>
public record struct ActionData
{
    /// <summary>Null for what has no target.</summary>
    public Entity target;

    /// <summary>Seconds until the task is given up; 0 for never.</summary>
    public float timeOut;

    public Vector3 position;

    public Quaternion rotation;

    /// <summary>As near as that is there.</summary>
    public float tolerance;

    /// <summary>The seconds of a wait.</summary>
    public float time;

    /// <summary>The way to follow.</summary>
    public VertexPath? path;
}

/// <summary>One thing to do.</summary>
[Authored]
public sealed class Task
{
    public Action action;
    public ActionData actionData;

    public Task()
    {
    }

    public Task(Action action, in ActionData actionData) => (this.action, this.actionData) = (action, actionData);

    public ActionStatus status { get; internal set; }

    public override string ToString() => $"[action:{action}, status:{status}]";
}
