using Zell.Engine.Animation;

namespace Zell.Clankers.Presentation;

/// <summary>When a state says what it has to say.</summary>
public enum WhenToApply
{
    OnEnter = 0,
    OnExit = 1,
}

/// <summary>Lets a state take hands off the wheel, and the eyes off others.</summary>
public sealed class SetIkWeights : AnimatorStateBehaviour
{
    public WhenToApply whenToApply;

    public float rightHandIkWeight;

    public float leftHandIkWeight;

    public float headIkWeight;

    /// <summary>For the right hand, the left hand and the head.</summary>
    public event Action<float, float, float>? OnSetIkWeights;

    public override void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer) => Apply(WhenToApply.OnEnter);

    public override void OnStateExit(Animator animator, AnimatorStateInfo state, int layer) => Apply(WhenToApply.OnExit);

    private void Apply(WhenToApply now)
    {
        if (whenToApply == now)
        {
            OnSetIkWeights?.Invoke(rightHandIkWeight, leftHandIkWeight, headIkWeight);
        }
    }
}

/// <summary>Lets a state change how much its layer counts.</summary>
public sealed class SetAnimationLayerWeight : AnimatorStateBehaviour
{
    public WhenToApply whenToApply;

    public float weight = 1;

    public override void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer) => Apply(WhenToApply.OnEnter, animator, layer);

    public override void OnStateExit(Animator animator, AnimatorStateInfo state, int layer) => Apply(WhenToApply.OnExit, animator, layer);

    private void Apply(WhenToApply now, Animator animator, int layer)
    {
        if (whenToApply == now)
        {
            animator.SetLayerWeight(layer, weight);
        }
    }
}
