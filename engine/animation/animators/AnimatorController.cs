using Zell.Engine.Content;

namespace Zell.Engine.Animation;

/// <summary>What a figure can do: layers of states, each of which plays a clip. An <see cref="Animator"/> plays it.</summary>
/// <remarks>
/// In clips for an animator, places and turns count from the pose that the figure has by itself, so that one clip fits several figures.
/// </remarks>
public sealed class AnimatorController : DataAsset
{
    /// <summary>A later layer lies over the earlier ones.</summary>
    public List<AnimatorLayer> Layers { get; set; } = [];
}

/// <summary>States of which one plays at a time.</summary>
[Authored]
public sealed class AnimatorLayer
{
    public string Name { get; set; } = "";

    public float Weight { get; set; } = 1;

    /// <summary>Adds to the layers below instead of taking their place.</summary>
    public bool Adds { get; set; }

    /// <summary>The first one plays at the beginning.</summary>
    public List<AnimatorState> States { get; set; } = [];

    /// <summary>The first one whose conditions are met is taken.</summary>
    public List<AnimatorTransition> Transitions { get; set; } = [];
}

/// <summary>One thing that a figure does.</summary>
[Authored]
public sealed class AnimatorState
{
    public string Name { get; set; } = "";

    /// <summary>None: the figure does as the layers below say.</summary>
    public AnimationClip? Clip { get; set; }

    /// <summary>A number by which the clip is looked up, instead of playing: -1 is its beginning, 1 its end.</summary>
    public string SampledBy { get; set; } = "";

    public float Speed { get; set; } = 1;

    /// <summary>Each animator has its own copies.</summary>
    public List<AnimatorStateBehaviour> Behaviours { get; set; } = [];
}

/// <summary>A way from one state to another.</summary>
[Authored]
public sealed class AnimatorTransition
{
    /// <summary>Nothing: from any state, also from the goal itself, which then begins again.</summary>
    public string From { get; set; } = "";

    public string To { get; set; } = "";

    /// <summary>A trigger that must be set; the transition takes it away.</summary>
    public string Trigger { get; set; } = "";

    /// <summary>A condition that must hold.</summary>
    public string If { get; set; } = "";

    /// <summary>A condition that must not hold.</summary>
    public string IfNot { get; set; } = "";

    /// <summary>Only once the clip has come to its end.</summary>
    public bool AtEnd { get; set; }

    /// <summary>How long the old pose fades, in seconds.</summary>
    public float Fade { get; set; } = 0.1f;
}
