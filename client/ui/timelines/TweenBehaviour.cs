using System.Numerics;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Which values a tween goes through.</summary>
public enum TweenTransformSpace
{
    LocalSpace,
    WorldSpace,
}

/// <summary>Where a tween leaves its object before and after the clip.</summary>
public enum TweenPostPlayback
{
    /// <summary>Where it was when the timeline began.</summary>
    Reset,
    StartTransform,
    EndTransform,
}

/// <summary>The pose of a transform, in the world and below its parent.</summary>
public record struct TransformData(Vector3 Position, Vector3 LocalPosition, Quaternion Rotation, Quaternion LocalRotation, Vector3 LocalScale)
{
    public static TransformData Of(Transform transform) =>
        new(transform.Position, transform.LocalPosition, transform.Rotation, transform.LocalRotation, transform.LocalScale);
}

/// <summary>What both kinds of tween do with the poses between which they move.</summary>
public abstract class TweenBehaviour : TimelineClipBehaviour
{
    internal TransformData startTransformData;
    internal TransformData endTransformData;

    public TweenTransformSpace transformSpace;

    /// <summary>How far it is on its way, over the clip's length, both from 0 to 1.</summary>
    public Curve tweenCurve = Curve.Linear(0, 0, 1, 1);

    public bool tweenPosition;
    public bool tweenRotation;
    public bool tweenScale;
    public TweenPostPlayback postPlaybackAction;

    /// <summary>Sets the channels that the clip moves, as they are that far between start and end.</summary>
    internal void Set(Transform target, float progress)
    {
        var (from, to) = (startTransformData, endTransformData);
        if (tweenPosition && transformSpace == TweenTransformSpace.WorldSpace)
        {
            target.Position = Vector3.Lerp(from.Position, to.Position, progress);
        }
        else if (tweenPosition)
        {
            target.LocalPosition = Vector3.Lerp(from.LocalPosition, to.LocalPosition, progress);
        }

        if (tweenRotation && transformSpace == TweenTransformSpace.WorldSpace)
        {
            target.Rotation = Turn(from.Rotation, to.Rotation, progress);
        }
        else if (tweenRotation)
        {
            target.LocalRotation = Turn(from.LocalRotation, to.LocalRotation, progress);
        }

        if (tweenScale)
        {
            target.LocalScale = Vector3.Lerp(from.LocalScale, to.LocalScale, progress);
        }
    }

    /// <summary>Sets the same channels as they are in one pose.</summary>
    internal void SetAfterwards(Transform target, in TransformData original)
    {
        var data = postPlaybackAction switch
        {
            TweenPostPlayback.StartTransform => startTransformData,
            TweenPostPlayback.EndTransform => endTransformData,
            _ => original,
        };
        var (start, end) = (startTransformData, endTransformData);
        (startTransformData, endTransformData) = (data, data);
        Set(target, 1);
        (startTransformData, endTransformData) = (start, end);
    }

    private static Quaternion Turn(Quaternion from, Quaternion to, float progress)
    {
        to = Quaternion.Dot(from, to) < 0 ? -to : to;
        return NormalizeQuaternion((from * (1 - progress)) + (to * progress));
    }

    private static Quaternion NormalizeQuaternion(Quaternion turn)
    {
        var length = turn.Length();
        if (length > 0)
        {
            return turn * (1 / length);
        }

        EngineLog.Warning("Cannot normalize a quaternion with zero magnitude.");
        return Quaternion.Identity;
    }
}
