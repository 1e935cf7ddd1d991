using Zell.Engine.Animation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>Plays a clip and leaves through the first output port when it has ended.</summary>
[NumInputs(1)]
[NumOutputs(1)]
public class FlowAnimationPlayer : StateLogic
{
    public const string AllAnimationsKey = "Animations";

    private ClipPlayer? animation;

    /// <summary>The name of the object that has the clips.</summary>
    [StateConfig(DefaultValue = "Animation")]
    public string AnimationObjectName { get; set; } = "Animation";

    /// <summary>The clip; empty for the object's own one.</summary>
    [StateConfig]
    public string AnimationName { get; set; } = "";

    public override void StateEnter(int inPortIndex)
    {
        if (Owner.GetDynamicDataKeyed(AllAnimationsKey) is not { } players)
        {
            EngineLog.Error(FlowControlLogic<ClipPlayer>.NothingRegistered(nameof(FlowAnimationConnector)));
        }
        else if (players.TryGetValue(AnimationObjectName, out var player) && (player as ClipPlayer).OrNull() is { } found)
        {
            animation = found;
            animation.Rewind();
            animation.Play(AnimationName);
        }
        else
        {
            EngineLog.Error($"Animation wait state could not find animation host object named {AnimationObjectName}");
            StateSendSignal(0);
        }
    }

    public override void StateUpdate()
    {
        if (animation.OrNull() is not { IsPlaying: true })
        {
            StateSendSignal(0);
        }
    }

    public override void StateExit(int? exitPoint) => animation = null;
}
