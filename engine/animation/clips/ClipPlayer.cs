using Zell.Engine.Scenes;

namespace Zell.Engine.Animation;

/// <summary>
/// Plays authored clips on its object, one at a time. It goes on without a window, so that whoever waits for its end, waits not
/// for ever.
/// </summary>
[UpdateOrder(-1000)]
public sealed class ClipPlayer : Behaviour
{
    private readonly Dictionary<AnimationClip, ClipState> states = [];
    private ClipState? playing;

    /// <summary>The clip that plays when no name is given.</summary>
    public AnimationClip? Clip { get; set; }

    /// <summary>The clips that play by name.</summary>
    public List<AnimationClip> Clips { get; set; } = [];

    public bool PlaysAtStart { get; set; }

    /// <summary>False from the frame on in which the clip reached its end, or its beginning when it runs backwards.</summary>
    public bool IsPlaying => playing is not null;

    /// <summary>The state of a clip, or null if no clip has that name.</summary>
    public ClipState? this[string name] => FindClip(name) is { } clip ? StateOf(clip) : null;

    /// <summary>Plays the clip of that name, or the player's own. One that stands at its end starts again.</summary>
    public bool Play(string name = "")
    {
        if (FindClip(name) is not { } clip)
        {
            return false;
        }

        var state = StateOf(clip);
        if (state.Speed >= 0 ? state.Time >= state.Length : state.Time <= 0)
        {
            state.Time = state.Speed >= 0 ? 0 : state.Length;
        }

        playing = state;
        state.Sample();
        return true;
    }

    /// <summary>Leaves everything as it is now.</summary>
    public void Stop() => playing = null;

    /// <summary>Puts all clips back to their beginning; what plays, plays on from there.</summary>
    public void Rewind()
    {
        foreach (var state in states.Values)
        {
            state.Time = 0;
        }
    }

    protected override void OnStart()
    {
        if (PlaysAtStart)
        {
            Play();
        }
    }

    /// <summary>After the updates, as those may start a clip; before the late ones, which may add to what it does.</summary>
    protected override void OnLateUpdate()
    {
        if (playing is { } state)
        {
            var goesOn = state.Advance(Runtime.Current.Time.DeltaTime);
            state.Sample();
            if (!goesOn && playing == state)
            {
                playing = null;
            }
        }
    }

    private AnimationClip? FindClip(string name) => name.Length == 0 || Clip?.Name == name ? Clip : Clips.Find(clip => clip.Name == name);

    private ClipState StateOf(AnimationClip clip)
    {
        if (!states.TryGetValue(clip, out var state))
        {
            states.Add(clip, state = new ClipState(clip, ClipBinding.Bind(Owner, clip)));
        }

        return state;
    }
}
