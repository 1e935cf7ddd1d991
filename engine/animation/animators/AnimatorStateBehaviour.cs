using Zell.Engine.Content;

namespace Zell.Engine.Animation;

/// <summary>What else happens while a figure is in a state.</summary>
[Authored]
public abstract class AnimatorStateBehaviour
{
    public virtual void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer)
    {
    }

    /// <summary>In each frame in which the state goes on.</summary>
    public virtual void OnStateUpdate(Animator animator, AnimatorStateInfo state, int layer)
    {
    }

    public virtual void OnStateExit(Animator animator, AnimatorStateInfo state, int layer)
    {
    }
}

/// <param name="Name">The state's name.</param>
/// <param name="Length">Of its clip, in seconds.</param>
/// <param name="NormalisedTime">How often the clip has played: the whole part counts the rounds.</param>
public readonly record struct AnimatorStateInfo(string Name, float Length, float NormalisedTime);

/// <summary>Changes the pose after the clips, such as a hand that reaches for something.</summary>
public interface IPoseJob
{
    void Process(float deltaTime);
}
