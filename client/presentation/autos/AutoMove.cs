using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;

namespace Zell.Autos;

/// <summary>Goes from where it stands to another place.</summary>
public sealed class AutoMove : AutoBehaviour
{
    /// <summary>In seconds.</summary>
    public float duration;

    public Vector3 endPosition;

    /// <summary>The share of the way over the share of the time.</summary>
    public Curve curveMovement = Curve.Linear(0, 0, 1, 1);

    public bool loop;

    private Vector3 startPosition;
    private float timer;

    public override void StartAction()
    {
        timer = 0;
        base.StartAction();
    }

    protected override void OnStart() => startPosition = Transform.Position;

    protected override void OnUpdate()
    {
        if (active)
        {
            AutoTime.Advance(this, ref timer, duration, loop);
            Transform.Position = Vectors.Lerp(startPosition, endPosition, curveMovement.Evaluate(timer / duration));
        }
    }
}

/// <summary>Goes to another place and back, again and again.</summary>
public sealed class AutoMoveBounce : AutoBehaviour
{
    /// <summary>Of one way, in seconds.</summary>
    public float duration = 1;

    public Vector3 endPosition;

    public Curve movementCurve = Curve.Linear(0, 0, 1, 1);

    private Vector3 startPosition;
    private float timer;

    public override void StartAction()
    {
        timer = 0;
        base.StartAction();
    }

    protected override void OnStart() => startPosition = Transform.Position;

    protected override void OnUpdate()
    {
        if (active)
        {
            timer += Runtime.Current.Time.DeltaTime;
            Transform.Position = Vectors.Lerp(startPosition, endPosition, movementCurve.Evaluate(Scalar.PingPong(timer, duration) / duration));
        }
    }
}

internal static class AutoTime
{
    /// <summary>Lets time pass up to the end, where it begins again or stops.</summary>
    public static void Advance(AutoBehaviour auto, ref float timer, float duration, bool loop)
    {
        timer += Runtime.Current.Time.DeltaTime;
        if (timer > duration && loop)
        {
            timer -= duration;
        }
        else if (timer > duration)
        {
            timer = duration;
            auto.StopAction();
        }
    }
}
