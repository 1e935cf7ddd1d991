using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Turns its object about an axis, and on request the shorter way back to where it began.</summary>
public class Rotate : Behaviour
{
    /// <summary>In degrees a second, as the one for the way back.</summary>
    public float rotationSpeed = 500;
    public float resetingSpeed = 500;
    public Vector3 rotationAxis;
    public bool active;

    private float angle;
    private Quaternion originalRotation = Quaternion.Identity;
    private bool reseting;
    private Action? onResetDone;

    public void StartAction()
    {
        originalRotation = Transform.LocalRotation;
        (active, reseting) = (true, false);
    }

    /// <summary>Leaves the object as it stands.</summary>
    public virtual void StopAction() => active = false;

    /// <summary>Turns back, and then tells.</summary>
    public void Reset(Action? callback)
    {
        onResetDone = callback;
        angle %= 360;
        reseting = true;
    }

    public void ResetDone()
    {
        (active, angle) = (false, 0);
        onResetDone?.Invoke();
    }

    protected override void OnStart()
    {
        if (active)
        {
            StartAction();
        }
    }

    protected override void OnUpdate()
    {
        if (!active || rotationAxis == default)
        {
            return;
        }

        var seconds = Runtime.Current.Time.DeltaTime;
        if (!reseting)
        {
            angle += rotationSpeed * seconds;
        }
        else if (angle > 180)
        {
            angle += resetingSpeed * seconds;
            FinishIf(angle >= 360);
        }
        else
        {
            angle -= resetingSpeed * seconds;
            FinishIf(angle <= 0);
        }

        Transform.LocalRotation = originalRotation
            * Quaternion.CreateFromAxisAngle(Vector3.Normalize(rotationAxis), angle * MathF.PI / 180);
    }

    private void FinishIf(bool isDone)
    {
        if (isDone)
        {
            ResetDone();
        }
    }
}
