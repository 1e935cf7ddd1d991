using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// Moves a rectangle from where one object is to where another one is, also while those move. Each clip of a track sets its
/// channels all the time, the last one last: so a way there and back is one clip whose curve goes up and down again.
/// </summary>
public sealed class UIRectTweenTrack : TimelineTrack<UIRectTweenClip>
{
    public override Type TargetType => typeof(RectTransform);

    public override TimelineMixer CreateMixer(TimelineDirector director) => new UIRectTweenMixerBehaviour(this, director);
}

public sealed class UIRectTweenClip : TemplateClip<UIRectTweenBehaviour>
{
    /// <summary>An object, seen from the director; without it the way begins where the rectangle is.</summary>
    public string StartTransform { get; set; } = "";

    public string EndTransform { get; set; } = "";
}

public sealed class UIRectTweenBehaviour : TweenBehaviour
{
    internal Transform? startTransform;
    internal Transform? endTransform;
}

internal sealed class UIRectTweenMixerBehaviour(UIRectTweenTrack track, TimelineDirector director) : TimelineMixer
{
    private readonly List<UIRectTweenBehaviour> inputs = [];
    private TransformData bindingOriginalTransformData;
    private bool firstFrameHappened;

    public override void Begin()
    {
        foreach (var clip in track.Clips)
        {
            var input = clip.CreateBehaviour();
            if (input.HasLength("UIRectTween"))
            {
                input.startTransform = Find(clip.StartTransform);
                input.endTransform = Find(clip.EndTransform);
                inputs.Add(input);
            }
        }
    }

    public override void Apply(object? target, float time)
    {
        if (target is not RectTransform trackBinding)
        {
            return;
        }

        foreach (var input in inputs)
        {
            if (input.endTransform is not { Owner.IsAlive: true } end)
            {
                continue;
            }

            if (!firstFrameHappened)
            {
                bindingOriginalTransformData = TransformData.Of(trackBinding);
            }

            input.startTransformData = input.startTransform is { Owner.IsAlive: true } start ? TransformData.Of(start) : bindingOriginalTransformData;
            input.endTransformData = TransformData.Of(end);
            if (input.Clip.Contains(time))
            {
                input.Set(trackBinding, Scalar.Saturate(input.tweenCurve.Evaluate(input.Progress(time))));
            }
            else
            {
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

    private Transform? Find(string path) => path.Length == 0 ? null : director.Transform.Find(path);
}
