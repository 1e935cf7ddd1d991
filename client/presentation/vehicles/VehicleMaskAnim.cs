using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets a figure pull a face whenever somebody asks for it: a clip over whatever its animator does.</summary>
public sealed class VehicleMaskAnim : Behaviour
{
    public AnimationClip? clip;

    /// <summary>Set, it plays the clip from its beginning in the next frame, and is unset again.</summary>
    public bool play;

    private IDisposable? played;

    protected override void OnUpdate()
    {
        if (play && clip is not null)
        {
            played?.Dispose();
            played = Owner.GetRequired<Animator>().Play(clip);
        }

        play = false;
    }

    protected override void OnDisable()
    {
        played?.Dispose();
        played = null;
    }
}
