using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Ui;

/// <summary>What timelines do to the interface.</summary>
public sealed class TimelineTrackTests : IDisposable
{
    private static readonly Curve Overshoot = new(new Keyframe(0, 0), new Keyframe(0.5f, 1.5f), new Keyframe(1, 1));

    private readonly Runtime runtime = new();
    private readonly TimelineDirector director;
    private readonly RectTransform card;
    private readonly RectTransform goal;

    public TimelineTrackTests()
    {
        var canvas = CanvasRoot.Create("screen");
        director = canvas.Owner.Add<TimelineDirector>();
        card = RectTransform.Create("card", canvas.Owner);
        goal = RectTransform.Create("goal", canvas.Owner);
        goal.AnchoredPosition = new Vector2(100, 0);
    }

    public void Dispose() => runtime.Dispose();

    [Theory]
    [InlineData(TweenPostPlayback.EndTransform, 0, 100)]
    [InlineData(TweenPostPlayback.Reset, 0, 0)]
    [InlineData(TweenPostPlayback.EndTransform, 1.5f, 100)]
    [InlineData(TweenPostPlayback.EndTransform, 1.25f, 75)]
    public void ARectangleGoesToAnotherOneAndNotBeyond(TweenPostPlayback after, float time, float x)
    {
        var way = new UIRectTweenBehaviour { tweenPosition = true, tweenCurve = Overshoot, postPlaybackAction = after };
        Show(new UIRectTweenTrack { Target = "card", Clips = [new() { Start = 1, Template = way, EndTransform = "goal" }] }, time);
        Assert.Equal(x, card.AnchoredPosition.X, 0.1f);

        goal.AnchoredPosition = new Vector2(200, 0);
        director.Time = time;
        Assert.Equal(2 * x, card.AnchoredPosition.X, 0.1f);
    }

    [Theory]
    [InlineData(0, 0, 7)]
    [InlineData(1.5f, 150, 7)]
    [InlineData(2.5f, 100, 7)]
    public void AWrittenTweenOvershoots(float time, float x, float y)
    {
        card.AnchoredPosition = new Vector2(-50, 7);
        var way = new TransformTweenBehaviour
        {
            tweenPosition = true,
            tweenCurve = Overshoot,
            startLocalPosition = new Vector3(0, 7, 0),
            endLocalPosition = new Vector3(100, 7, 0),
            postPlaybackAction = time > 2 ? TweenPostPlayback.EndTransform : TweenPostPlayback.StartTransform,
        };
        Show(new TransformTweenTrack { Target = "card", Clips = [new() { Start = 1, Template = way }] }, time);
        Assert.Equal(new Vector2(x, y), card.AnchoredPosition);
    }

    [Fact]
    public void AClipWithoutLengthIsToldAndMovesNothing()
    {
        var wasTold = false;
        void Note(LogEntry message) => wasTold |= message.Message == "A TransformTween clip cannot have a duration of zero";
        EngineLog.Written += Note;
        Show(new TransformTweenTrack { Target = "card", Clips = [new() { Duration = 0, Template = new() { tweenScale = true, endLocalScale = default } }] }, 0);
        EngineLog.Written -= Note;
        Assert.True(wasTold);
        Assert.Equal(Vector3.One, card.LocalScale);
    }

    [Theory]
    [InlineData(CanvasGroupBehaviour.PostPlayback.StartAlpha, 0.2f)]
    [InlineData(CanvasGroupBehaviour.PostPlayback.EndAlpha, 0.8f)]
    [InlineData(CanvasGroupBehaviour.PostPlayback.Reset, 0.5f)]
    public void AGroupFadesAndStaysAsItsClipSays(CanvasGroupBehaviour.PostPlayback after, float alpha)
    {
        var group = card.Owner.Add<CanvasGroup>();
        group.Alpha = 0.5f;
        var fade = new CanvasGroupBehaviour { postPlaybackAction = after, alphaCurve = Curve.Linear(0, 0.2f, 1, 0.8f) };
        Show(new CanvasGroupTrack { Target = "card", Clips = [new() { Start = 1, Template = fade }] }, 0.5f);
        Assert.Equal(alpha, group.Alpha, 0.001f);
        director.Time = 1.5f;
        Assert.Equal(0.5f, group.Alpha, 0.001f);
    }

    [Fact]
    public void ColoursMixByWeightAndStayBetweenTheClips()
    {
        var panel = card.Owner.Add<Panel>();
        panel.Color = Color.Black;
        Show(
            new ColorImageTrack
            {
                Target = "card",
                Clips =
                [
                    new() { Start = 1, Duration = 2, EaseOut = 1, Template = new() { color = new Color(1, 0, 0) } },
                    new() { Start = 2, Duration = 2, EaseIn = 1, Template = new() { color = new Color(0, 0, 1) } },
                ],
            },
            0);
        Assert.Equal(Color.Black, panel.Color);
        director.Time = 2.5f;
        Assert.Equal(new Color(0.5f, 0, 0.5f), panel.Color);
        director.Time = 5;
        Assert.Equal(new Color(0.5f, 0, 0.5f), panel.Color);
    }

    [Fact]
    public void AShortClipBeginsAgainInItsPlace()
    {
        card.Owner.Add<ClipPlayer>();
        var clip = new AnimationClip { Name = "grow", Tracks = [new ClipTrack { Property = "scale", Curve = Curve.Linear(0, 1, 1, 2) }] };
        Show(new AnimationClipTrack { Target = "card", Clips = [new() { Duration = 3, Template = new() { animationClip = clip } }] }, 1.5f);
        Assert.Equal(1.5f, card.LocalScale.X, 0.001f);
    }

    [Fact]
    public void AnEffectShowsTheTimelinesMomentAndGoesWithIt()
    {
        var template = SceneObject.CreateTemplate("sparks");
        template.Add<EffectPlayer>().Effect = new Sparks();
        var spawner = card.Owner.Add<EffectSpawner>();
        Show(new EffectDriverTrack { Target = "card", Clips = [new() { Start = 1, Duration = 2, ClipIn = 0.5f, EffectPrefab = template }] }, 2);
        runtime.RunFrame(0.1f);
        runtime.RunFrame(0.1f);
        Assert.Equal([1.5f, 1.5f], Sparks.Ages);

        director.Time = 0.5f;
        runtime.RunFrame(0.1f);
        Assert.Equal(2, Sparks.Ages.Count);
        director.Stop();
        runtime.RunFrame(0.1f);
        Assert.Equal(0, spawner.Transform.ChildCount);
    }

    private void Show(TimelineTrack track, float time)
    {
        director.Timeline = new Timeline { Length = 6, Tracks = [track] };
        director.Time = time;
    }

    private sealed class Sparks : Effect
    {
        public static List<float> Ages { get; } = [];

        public override float Life => 9;

        public override void Draw(SpriteBatch sprites, in EffectMoment moment) => Ages.Add(moment.Age);
    }
}
