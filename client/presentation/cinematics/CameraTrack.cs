using Zell.Engine.Animation;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Says which virtual camera is seen when. They win by their priority, so whichever brain there is follows them.</summary>
public sealed class CameraTrack : TimelineTrack<CameraClip>
{
    internal const int ShotPriority = 100;

    public override Type TargetType => typeof(SceneObject);

    public override TimelineMixer CreateMixer(TimelineDirector director) => new Mixer(this, director);

    private sealed class Mixer(CameraTrack track, TimelineDirector director) : TimelineMixer
    {
        private readonly VirtualCamera?[][] cameras = [.. track.Clips.Select(clip =>
            clip.Cameras.Select(path => director.Transform.Find(path)?.Owner.Get<VirtualCamera>()).ToArray())];

        private int current = -1;

        public override void Apply(object? target, float time)
        {
            var next = track.Clips.FindLastIndex(clip => clip.Contains(time));
            if (next != current)
            {
                Raise(isRaised: false);
                current = next;
                Raise(isRaised: true);
            }
        }

        public override void End()
        {
            Raise(isRaised: false);
            current = -1;
        }

        private void Raise(bool isRaised)
        {
            for (var i = 0; current >= 0 && i < cameras[current].Length; i++)
            {
                if (cameras[current][i].OrNull() is { } camera)
                {
                    camera.Priority = isRaised ? ShotPriority - i : 0;
                }
            }
        }
    }
}

[Authored]
public sealed class CameraClip : TimelineClip
{
    /// <summary>Seen from the director. A later one is taken when those before it have nothing to look at.</summary>
    public string[] Cameras { get; set; } = [];
}
