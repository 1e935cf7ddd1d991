using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Animation;

public sealed class TimelineTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly TimelineDirector director = new SceneObject("stage").Add<TimelineDirector>();
    private readonly SceneObject lamp;

    public TimelineTests()
    {
        lamp = new SceneObject("lamp", director.Owner);
        director.Timeline = new Timeline
        {
            Name = "evening",
            Length = 4,
            Tracks = [new ActivationTrack { Target = "lamp", Clips = [new TimelineClip { Start = 1, Duration = 1 }] }],
            Markers = [new TimelineMarker { Time = 1.5f, Holds = true, Signal = "dim" }, new TimelineMarker { Time = 3, Signal = "dim" }],
        };
    }

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void AScreenWaitsAtItsMarkerAndGoesOnWhenToldTo()
    {
        var played = 0;
        director.Played += _ => played++;
        director.Play();
        Assert.False(lamp.IsActive);
        Frames(3, 0.4f);
        Assert.True(lamp.IsActive && director.IsPlaying);
        Frames(3, 0.4f);
        Assert.Equal((false, 1.5f), (director.IsPlaying, director.Time));

        director.Play();
        Frames(1, 1);
        Assert.Equal((true, 2.5f, false), (director.IsPlaying, director.Time, lamp.IsActive));
        Frames(2, 1);
        Assert.Equal((false, 4f, 2), (director.IsPlaying, director.Time, played));
    }

    [Fact]
    public void SeekingShowsTheMomentAtOnceAndCallsNobody()
    {
        var calls = ListenTo("dim");
        director.Time = director.MarkerTime(0);
        Assert.True(lamp.IsActive);
        director.Play();
        Assert.True(director.IsPlaying);
        Assert.Equal(0, calls());
        Frames(1, 2);
        Assert.Equal(1, calls());
        Assert.Throws<InvalidOperationException>(() => director.MarkerTime(2));
    }

    [Fact]
    public void ALoopPassesItsMarkersInEachRound()
    {
        director.Timeline!.Loops = true;
        director.Timeline.Markers.RemoveAt(0);
        var calls = ListenTo("dim");
        director.Play();
        Frames(9, 1);
        Assert.Equal((true, 1f, 2), (director.IsPlaying, director.Time, calls()));
        director.Stop();
        Assert.Equal((false, 0f), (director.IsPlaying, director.Time));
    }

    [Fact]
    public void AMarkerMayStopItsTimeline()
    {
        var stage = new SceneEvent { Calls = [new SceneCall { Target = director.Owner, Method = "Stop" }] };
        director.Signals = [new TimelineSignal { Name = "dim", Event = stage }];
        var track = new ListeningTrack();
        director.Timeline!.Tracks = [track];
        director.Play();
        Frames(1, 3);
        Assert.Equal((false, 0f), (director.IsPlaying, director.Time));
        Assert.Equal(["begin", "end"], track.Heard);
    }

    [Fact]
    public void ATrackWithoutItsObjectCostsOnlyItself()
    {
        director.Timeline!.Tracks.Insert(0, new ActivationTrack { Target = "missing" });
        director.Play();
        Frames(1, 1.2f);
        Assert.True(lamp.IsActive);
    }

    private Func<int> ListenTo(string signal)
    {
        var counter = new SceneObject("counter").Add<Counter>();
        director.Signals = [new TimelineSignal { Name = signal, Event = new SceneEvent { Calls = [new SceneCall { Target = counter.Owner, Method = "Count" }] } }];
        return () => counter.Calls;
    }

    private void Frames(int count, float delta)
    {
        for (var i = 0; i < count; i++)
        {
            runtime.RunFrame(delta);
        }
    }

    private sealed class ListeningTrack : TimelineTrack<TimelineClip>
    {
        public List<string> Heard { get; } = [];

        public override Type TargetType => typeof(SceneObject);

        public override TimelineMixer CreateMixer(TimelineDirector director) => new Mixer(Heard);

        private sealed class Mixer(List<string> heard) : TimelineMixer
        {
            public override void Begin() => heard.Add("begin");

            public override void Apply(object? target, float time)
            {
            }

            public override void End() => heard.Add("end");
        }
    }

    private sealed class Counter : Behaviour
    {
        public int Calls { get; private set; }

        public void Count() => Calls++;
    }
}
