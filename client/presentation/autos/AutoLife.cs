/*
 * Three delays of one pattern: while active they add up frame time, and once it exceeds the delay
 * they stop themselves and act. Two act on their own object, the third on a list of others.
 */
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Autos;

/// <summary>Takes its object away after a while.</summary>
public sealed class AutoDestroy : AutoBehaviour
{
    /// <summary>In seconds.</summary>
    public float timeToDelete;

    /// <summary>
    /// StopAction leaves it alone, so a wait that was interrupted goes on where it left off.
    /// </summary>
    private float timer;

    public void StartAction(float seconds)
    {
        timeToDelete = seconds;
        StartAction();
    }

    protected override void OnUpdate()
    {
        // The time is added behind the test of active, so it stands still while stopped.
        if (active && (timer += Runtime.Current.Time.DeltaTime) > timeToDelete)
        {
            StopAction();
            Owner.Destroy();
        }
    }
}

/// <summary>Switches its object off after a while.</summary>
public sealed class AutoDisable : AutoBehaviour
{
    /// <summary>In seconds.</summary>
    public float timeToDisable;

    private float timer;

    public void StartAction(float seconds)
    {
        timeToDisable = seconds;
        StartAction();
    }

    protected override void OnUpdate()
    {
        if (active && (timer += Runtime.Current.Time.DeltaTime) > timeToDisable)
        {
            // Stopped before it is switched off, so the object does not come back with this still
            // running.
            StopAction();
            Owner.SetActive(false);
        }
    }
}

/// <summary>Switches others on after a while.</summary>
public sealed class AutoEnable : AutoBehaviour
{
    public SceneObject[] objectsToEnable = [];

    /// <summary>In seconds.</summary>
    public float timeToEnable;

    private float timer;

    public void StartAction(float seconds)
    {
        timeToEnable = seconds;
        StartAction();
    }

    protected override void OnUpdate()
    {
        // The delay must be exceeded, not just reached.
        if (active && (timer += Runtime.Current.Time.DeltaTime) > timeToEnable)
        {
            foreach (var target in objectsToEnable)
            {
                target.SetActive(true);
            }

            // Stops after one pass, so others can be switched off again later without this undoing
            // it.
            StopAction();
        }
    }
}
