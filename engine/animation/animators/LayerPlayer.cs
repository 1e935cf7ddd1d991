/*
 * Runs one layer of a controller: it picks the current state, samples its clip and lays the result
 * on the shared AnimatorPose. The constructor binds the tracks of all states and gathers their
 * channels into one list, which the arrays before and shown follow index by index. Begin announces
 * the first state, and each Play then moves time on, takes at most one transition, tells the
 * behaviours, and mixes and lays the pose. During a fade, before holds the picture from the moment
 * of the transition.
 */
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Animation;

/// <summary>A transition with its conditions by number.</summary>
internal sealed record TransitionPlan(int From, int To, int Trigger, int If, int IfNot, bool AtEnd, float Fade);

/// <summary>
/// A layer at work. A new state fades in over the pose that was seen last, whatever made that up, so a figure never jumps.
/// </summary>
internal sealed class LayerPlayer
{
    private readonly Animator animator;
    private readonly AnimatorLayer layer;
    private readonly int index;
    private readonly State[] states;
    private readonly TransitionPlan[] transitions;
    private readonly int[] channels;
    private readonly Part[] before;
    private readonly Part[] shown;
    private int current;
    private float time;
    private float fade;
    /// <summary>
    /// Counts real seconds since the last transition, whatever the state's speed, whereas time is
    /// scaled by it.
    /// </summary>
    private float fadeTime;

    public LayerPlayer(Animator animator, AnimatorLayer layer, int index, AnimatorPose pose)
    {
        (this.animator, this.layer, this.index, Weight) = (animator, layer, index, layer.Weight);
        var own = new List<int>();
        // Building the states fills own as a side effect, so channels and both Part arrays can be
        // made only afterwards.
        states = [.. layer.States.Select(state => new State(state, pose, own))];
        channels = [.. own];
        (before, shown) = (new Part[own.Count], new Part[own.Count]);
        transitions = [.. layer.Transitions.Select(Plan)];
    }

    public float Weight { get; set; }

    /// <summary>
    /// The time is not wrapped for looping clips, so 5 seconds into a clip of 2 gives 2.5. A state
    /// without length reports 0.
    /// </summary>
    public AnimatorStateInfo Info => states.Length == 0 ? default
        : new(states[current].Source.Name, states[current].Length, states[current].Length > 0 ? time / states[current].Length : 0);

    public IEnumerable<AnimatorStateBehaviour> Behaviours => states.SelectMany(state => state.Behaviours);

    public void Begin()
    {
        if (states.Length > 0)
        {
            Tell(static (behaviour, animator, info, index) => behaviour.OnStateEnter(animator, info, index));
        }
    }

    public void Play(float deltaTime, AnimatorPose pose)
    {
        if (states.Length == 0)
        {
            return;
        }

        time += deltaTime * states[current].Source.Speed;
        fadeTime += deltaTime;
        // In the frame of a transition the new state hears OnStateEnter and no OnStateUpdate.
        if (!Move())
        {
            Tell(static (behaviour, animator, info, index) => behaviour.OnStateUpdate(animator, info, index));
        }

        Show();
        for (var i = 0; i < channels.Length; i++)
        {
            // A channel without cover leaves the lower layers' value alone. At weight 0 the layer
            // still runs its transitions and behaviours.
            if (shown[i].Cover * Weight is var weight && weight != 0)
            {
                pose.Lay(channels[i], shown[i].Value, weight, layer.Adds);
            }
        }
    }

    private bool Move()
    {
        foreach (var transition in transitions)
        {
            // As time is not wrapped, a looping clip counts as ended after its first round, and a
            // state without a clip at once. The animator is asked last, only about transitions
            // that could be taken now.
            if ((transition.From < 0 || transition.From == current) && (!transition.AtEnd || time >= states[current].Length)
                && animator.Meets(transition))
            {
                Tell(static (behaviour, animator, info, index) => behaviour.OnStateExit(animator, info, index));
                // Show has not run yet in this frame, so shown still holds the last picture, even
                // one in the middle of another fade. It must be copied before Show overwrites it.
                shown.CopyTo(before, 0);
                (current, time, fade, fadeTime) = (transition.To, 0, transition.Fade, 0);
                Tell(static (behaviour, animator, info, index) => behaviour.OnStateEnter(animator, info, index));
                return true;
            }
        }

        return false;
    }

    private void Show()
    {
        var state = states[current];
        // A fade of 0 never reaches the division and shows the new state in full at once.
        var amount = fadeTime < fade ? Soften(fadeTime / fade) : 1;
        // A sampled state ignores time: parameter -1 gives 0, 0 gives half the length, and 1 gives
        // the whole length.
        var at = state.Sampler != 0 ? (animator.GetFloat(state.Sampler) + 1) * 0.5f * state.Length
            : state.Source.Clip is { Loops: true } && state.Length > 0 ? Scalar.Wrap(time, state.Length) : time;
        for (var i = 0; i < shown.Length; i++)
        {
            // The old picture loses cover as the new state gains it, so a channel that only the
            // old one had gives way to the layers below.
            shown[i] = amount < 1 ? before[i] with { Cover = before[i].Cover * (1 - amount) } : default;
        }

        for (var i = 0; i < state.Places.Length; i++)
        {
            // Places runs in step with the clip's tracks as they were at construction, so tracks
            // must not be removed or reordered while a player uses them.
            if (state.Places[i] < 0)
            {
                continue;
            }

            ref var part = ref shown[state.Places[i]];
            var value = state.Source.Clip!.Tracks[i].Curve.Evaluate(at);
            // With an old value 2 at cover 1 and an amount of 0.25, 0.75 of the cover is left; a
            // new value 6 then gives 3 at cover 1. Without old cover the new value stands alone,
            // which also avoids dividing 0 by 0.
            part = new Part(part.Cover > 0 ? Scalar.Lerp(part.Value, value, amount / (amount + part.Cover)) : value, part.Cover + amount);
        }
    }

    /// <summary>
    /// Starts and ends gently: 0.25 becomes about 0.16, while 0, 0.5 and 1 stay as they are.
    /// </summary>
    private static float Soften(float amount) => amount * amount * (3 - (2 * amount));

    /// <summary>
    /// Speaks to the state that is current at the call, so the exit has to be told before current
    /// changes and the enter after it.
    /// </summary>
    private void Tell(Action<AnimatorStateBehaviour, Animator, AnimatorStateInfo, int> news)
    {
        foreach (var behaviour in states[current].Behaviours)
        {
            news(behaviour, animator, Info, index);
        }
    }

    private TransitionPlan Plan(AnimatorTransition transition)
    {
        // -1 stands for any state and 0 for no parameter. A name that no state has throws, so a
        // broken layer fails at construction and not in the middle of play.
        return new(
            transition.From.Length == 0 ? -1 : Find(transition.From),
            Find(transition.To),
            Id(transition.Trigger),
            Id(transition.If),
            Id(transition.IfNot),
            transition.AtEnd,
            transition.Fade);

        static int Id(string name) => name.Length == 0 ? 0 : Animator.ParameterId(name);
    }

    private int Find(string state) => layer.States.FindIndex(known => known.Name == state) is >= 0 and var found
        ? found
        : throw new InvalidOperationException($"The layer '{layer.Name}' of '{animator.Controller!.Name}' has no state '{state}'.");

    /// <param name="Value">Of a channel.</param>
    /// <param name="Cover">How much the layer has to say about it.</param>
    private readonly record struct Part(float Value, float Cover);

    private sealed class State
    {
        public State(AnimatorState source, AnimatorPose pose, List<int> own)
        {
            Source = source;
            Sampler = source.SampledBy.Length == 0 ? 0 : Animator.ParameterId(source.SampledBy);
            Places = [.. (source.Clip?.Tracks ?? []).Select(track => PlaceOf(pose.Bind(track), own))];
            Behaviours = [.. source.Behaviours.Select(Copy)];
        }

        public AnimatorState Source { get; }

        public float Length => Source.Clip?.Length ?? 0;

        public int Sampler { get; }

        /// <summary>Track by track, where it is among the layer's channels; below zero if the figure has no such part.</summary>
        public int[] Places { get; }

        public AnimatorStateBehaviour[] Behaviours { get; }

        private static int PlaceOf(int channel, List<int> own)
        {
            if (channel >= 0 && !own.Contains(channel))
            {
                own.Add(channel);
            }

            // A failed binding is never added, so looking up -1 gives -1 again.
            return own.IndexOf(channel);
        }

        private static AnimatorStateBehaviour Copy(AnimatorStateBehaviour original)
        {
            // The asset's behaviours are shared by all who use the controller, so each player
            // fills new instances. Their type needs a public constructor without parameters.
            var copy = (AnimatorStateBehaviour)Activator.CreateInstance(original.GetType())!;
            new ObjectCopier().CopyMembers(original, copy);
            return copy;
        }
    }
}
