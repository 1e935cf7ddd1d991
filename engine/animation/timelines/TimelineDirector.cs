using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Engine.Animation;

/// <summary>Plays a timeline with the objects around it. At its end everything stays as it is until the director stops.</summary>
[UpdateOrder(-1000)]
public sealed class TimelineDirector : Behaviour
{
    private readonly List<Output> outputs = [];
    private Timeline? begun;
    private float time;
    private int passedMarkers;

    /// <summary>It plays, from its beginning or on from where it was held.</summary>
    public event Action<TimelineDirector>? Played;

    public Timeline? Timeline { get; set; }

    public bool PlaysAtStart { get; set; }

    /// <summary>Whom the timeline's markers call.</summary>
    public List<TimelineSignal> Signals { get; set; } = [];

    /// <summary>False as soon as it holds, stops or reaches its end.</summary>
    public bool IsPlaying { get; private set; }

    public float Duration => Timeline?.Duration ?? 0;

    /// <summary>In seconds. Whoever sets it sees that moment at once; markers on the way there are silent.</summary>
    public float Time
    {
        get => time;
        set
        {
            time = Math.Clamp(value, 0, Duration);
            passedMarkers = Timeline is null || time == 0 ? 0 : Timeline.Markers.Count(marker => marker.Time <= time);
            if (Owner.Scene is not null)
            {
                // A template or a copy that is still being made shows nothing.
                Apply();
            }
        }
    }

    /// <summary>The time of the marker with that index.</summary>
    public float MarkerTime(int index) => index < Timeline?.Markers.Count
        ? Timeline.Markers[index].Time
        : throw new InvalidOperationException($"The timeline '{Timeline?.Name}' of '{Owner.Path}' has no marker {index}.");

    /// <summary>Plays on from where it is; from its end, once more from its beginning.</summary>
    public void Play()
    {
        if (Timeline is null)
        {
            return;
        }

        IsPlaying = true;
        if (time >= Duration)
        {
            Time = 0;
        }

        if (PassMarkers())
        {
            Apply();
            Played?.Invoke(this);
        }
    }

    /// <summary>Stands still until it is told to play.</summary>
    public void Hold() => IsPlaying = false;

    /// <summary>Lets go of everything and goes back to the beginning.</summary>
    public void Stop()
    {
        IsPlaying = false;
        (time, passedMarkers, begun) = (0, 0, null);
        foreach (var output in outputs)
        {
            output.Mixer.End();
        }

        outputs.Clear();
    }

    protected override void OnStart()
    {
        if (PlaysAtStart)
        {
            Play();
        }
    }

    /// <summary>After the updates, as those may start it; before the late ones, which follow what it moves.</summary>
    protected override void OnLateUpdate()
    {
        if (!IsPlaying)
        {
            return;
        }

        time += Runtime.Current.Time.DeltaTime;
        if (PassMarkers() && GoRound())
        {
            Apply();
        }
    }

    protected override void OnDisable() => Stop();

    /// <summary>At its end the timeline begins again or stands still.</summary>
    /// <inheritdoc cref="PassMarkers"/>
    private bool GoRound()
    {
        if (!IsPlaying || time < Duration)
        {
            return true;
        }

        if (Timeline!.Loops && Duration > 0)
        {
            (time, passedMarkers) = (time % Duration, 0);
            return PassMarkers();
        }

        (time, IsPlaying) = (Duration, false);
        return true;
    }

    /// <returns>False if a signal has stopped the timeline or sent it back to its beginning: then all is done already.</returns>
    private bool PassMarkers()
    {
        while (IsPlaying && passedMarkers < Timeline!.Markers.Count && Timeline.Markers[passedMarkers] is var marker && marker.Time <= time)
        {
            passedMarkers++;
            if (marker.Holds)
            {
                (time, IsPlaying) = (marker.Time, false);
            }

            foreach (var signal in Signals)
            {
                if (signal.Name == marker.Signal)
                {
                    signal.Event.Invoke(time);
                }
            }

            if (passedMarkers == 0)
            {
                return false;
            }
        }

        return true;
    }

    private void Apply()
    {
        if (begun != Timeline)
        {
            Begin();
        }

        foreach (var output in outputs)
        {
            output.Mixer.Apply(output.FindTarget(), time);
        }
    }

    private void Begin()
    {
        foreach (var output in outputs)
        {
            output.Mixer.End();
        }

        outputs.Clear();
        begun = Timeline;
        foreach (var track in Timeline?.Tracks ?? [])
        {
            var target = track.Target.Length == 0 ? Owner : Transform.Find(track.Target)?.Owner;
            if (target is null)
            {
                EngineLog.Warning($"The timeline '{Timeline!.Name}' of '{Owner.Path}' has nothing at '{track.Target}'.");
            }

            var mixer = track.CreateMixer(this);
            outputs.Add(new Output(mixer, target, track.TargetType));
            mixer.Begin();
        }
    }

    private sealed class Output(TimelineMixer mixer, SceneObject? holder, Type targetType)
    {
        private object? target;

        public TimelineMixer Mixer => mixer;

        /// <summary>A behaviour may come after the timeline has begun.</summary>
        public object? FindTarget()
        {
            if (holder is not { IsAlive: true })
            {
                return null;
            }

            return target ??= targetType.IsInstanceOfType(holder) ? holder
                : targetType.IsInstanceOfType(holder.Transform) ? holder.Transform
                : holder.Behaviours.FirstOrDefault(targetType.IsInstanceOfType);
        }
    }
}

/// <summary>What happens at the markers with that signal.</summary>
[Authored]
public sealed class TimelineSignal
{
    public string Name { get; set; } = "";

    public SceneEvent Event { get; set; } = new();
}
