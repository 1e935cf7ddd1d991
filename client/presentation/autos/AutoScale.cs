/*
 * Both blend the local scale from the one found in OnStart to endScale, through a curve over the
 * share of time. AutoScale runs once or in a loop by way of AutoTime.Advance; AutoScaleBounce
 * folds an ever growing timer to and fro.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;

namespace Zell.Autos;

/// <summary>Grows or shrinks to another size.</summary>
public sealed class AutoScale : AutoBehaviour
{
    /// <summary>In seconds.</summary>
    public float duration = 1;

    public Vector3 endScale;

    public Curve sizeCurve = Curve.Linear(0, 0, 1, 1);

    public bool loop;

    private Vector3 startScale;
    private float timer;

    /// <summary>
    /// Begins again from startScale, not from the present size.
    /// </summary>
    public override void StartAction()
    {
        timer = 0;
        base.StartAction();
    }

    protected override void OnStart() => startScale = Transform.LocalScale;

    protected override void OnUpdate()
    {
        if (active)
        {
            // At the end this may stop the action, but it leaves timer at duration, so the line
            // below still sets the final size. In a loop of 2 seconds, 2.1 becomes 0.1.
            AutoTime.Advance(this, ref timer, duration, loop);
            Transform.LocalScale = Vectors.Lerp(startScale, endScale, sizeCurve.Evaluate(timer / duration));
        }
    }
}

/// <summary>Grows and shrinks, again and again.</summary>
public sealed class AutoScaleBounce : AutoBehaviour
{
    /// <summary>Of one way, in seconds.</summary>
    public float duration = 1;

    public Vector3 endScale;

    public Curve sizeCurve = Curve.Linear(0, 0, 1, 1);

    private Vector3 startScale;
    private float timer;

    public override void StartAction()
    {
        timer = 0;
        base.StartAction();
    }

    protected override void OnStart() => startScale = Transform.LocalScale;

    protected override void OnUpdate()
    {
        if (active)
        {
            timer += Runtime.Current.Time.DeltaTime;
            // With duration 2, a timer of 2.5 folds to 1.5, a share of 0.75 on the way back.
            Transform.LocalScale = Vectors.Lerp(startScale, endScale, sizeCurve.Evaluate(Scalar.PingPong(timer, duration) / duration));
        }
    }
}
