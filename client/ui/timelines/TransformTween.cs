/*
 * Moves a RectTransform between two poses written in the clip. Begin copies the templates, the
 * first Apply turns the written values into poses below the rectangle's parent, and each Apply
 * then sets the channels that each clip has switched on. TweenBehaviour does the blending and
 * chooses the pose outside the clip.
 */
using System.Numerics;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// Moves a rectangle between two written poses below its parent. Other than with a <see cref="UIRectTweenTrack"/>, a curve that
/// leaves 0 to 1 overshoots.
/// </summary>
public sealed class TransformTweenTrack : TimelineTrack<TransformTweenClip>
{
    public override Type TargetType => typeof(RectTransform);

    public override TimelineMixer CreateMixer(TimelineDirector director) => new TransformTweenMixerBehaviour(this);
}

public sealed class TransformTweenClip : TemplateClip<TransformTweenBehaviour>;

public sealed class TransformTweenBehaviour : TweenBehaviour
{
    public Vector3 startLocalPosition;
    public Vector3 endLocalPosition;

    /// <summary>Degrees about x, y and z.</summary>
    public Vector3 startLocalRotation;
    public Vector3 endLocalRotation;
    public Vector3 startLocalScale = Vector3.One;
    public Vector3 endLocalScale = Vector3.One;

    /// <summary>
    /// Called once per run, so the world values hold the parent's place at that moment: a world
    /// space tween does not follow a parent that moves later, while a local one does.
    /// </summary>
    internal void FindPoses(Transform binding)
    {
        startTransformData = FindPose(binding.Parent, startLocalPosition, startLocalRotation, startLocalScale);
        endTransformData = FindPose(binding.Parent, endLocalPosition, endLocalRotation, endLocalScale);
    }

    private static TransformData FindPose(Transform? parent, Vector3 place, Vector3 degrees, Vector3 scale)
    {
        var turn = Quaternion.FromEuler(degrees);
        // Without a parent, world and local values are the same. With an unturned, unscaled parent
        // at (100, 0, 0), the place (10, 0, 0) becomes (110, 0, 0) in the world. Scale is kept
        // only locally.
        return parent is null
            ? new TransformData(place, place, turn, turn, scale)
            : new TransformData(Vector3.Transform(place, parent.LocalToWorld), place, parent.Rotation * turn, turn, scale);
    }
}

internal sealed class TransformTweenMixerBehaviour(TransformTweenTrack track) : TimelineMixer
{
    private readonly List<TransformTweenBehaviour> inputs = [];
    private TransformData bindingOriginalTransformData;
    private bool firstFrameHappened;

    /// <summary>
    /// Clips of almost no length are dropped here with a logged error, as Progress divides by the
    /// duration.
    /// </summary>
    public override void Begin() =>
        inputs.AddRange(track.Clips.Select(clip => clip.CreateBehaviour()).Where(input => input.HasLength("TransformTween")));

    public override void Apply(object? target, float time)
    {
        if (target is not RectTransform trackBinding)
        {
            return;
        }

        foreach (var input in inputs)
        {
            if (!firstFrameHappened)
            {
                bindingOriginalTransformData = TransformData.Of(trackBinding);
                input.FindPoses(trackBinding);
            }

            if (input.Clip.Contains(time))
            {
                // The curve's value is not clamped: 1.2 on the way from 0 to 10 gives 12.
                input.Set(trackBinding, input.tweenCurve.Evaluate(input.Progress(time)));
            }
            else
            {
                // Also sets its channels outside the clip, so where two clips move the same
                // channel the later one in the track wins at all times.
                input.SetAfterwards(trackBinding, bindingOriginalTransformData);
            }
        }

        firstFrameHappened = true;
    }

    public override void End()
    {
        inputs.Clear();
        firstFrameHappened = false;
    }
}
