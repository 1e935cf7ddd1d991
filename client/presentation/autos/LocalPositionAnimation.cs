/*
 * On each update it places the target at its first local position plus the sum of the offsets that
 * the animations give for the present share of duration.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Autos;

/// <summary>Lets something drift about its place.</summary>
public sealed class LocalPositionAnimation : Behaviour
{
    public Transform? target;

    /// <summary>In seconds.</summary>
    public float duration = 1;

    public bool loop = true;

    public AnimationData[] animations = [];

    private float timeCount;
    private Vector3 initialLocalPosition;

    protected override void OnStart() => initialLocalPosition = target?.LocalPosition ?? default;

    protected override void OnUpdate()
    {
        timeCount += Runtime.Current.Time.DeltaTime;
        // Without a loop the target stays where the last update put it.
        if (timeCount > duration && !loop)
        {
            return;
        }

        // Keeps the excess, so a loop does not lose time: with duration 1, 1.1 becomes 0.1.
        timeCount -= timeCount > duration ? duration : 0;
        var (time, place) = (Scalar.Saturate(timeCount / duration), initialLocalPosition);
        foreach (var part in animations)
        {
            // The two curves multiply: 0.5 and 0.5 give a quarter of position.
            place += Vectors.Lerp(Vector3.Zero, part.position, part.positionAnim.Evaluate(time) * part.strengthAnim.Evaluate(time));
        }

        target?.LocalPosition = place;
    }

    /// <summary>One way of drifting; all are added up.</summary>
    [Authored]
    public sealed class AnimationData
    {
        public Vector3 position;

        public Curve positionAnim = Curve.Constant(1);

        public Curve strengthAnim = Curve.Constant(1);
    }
}
