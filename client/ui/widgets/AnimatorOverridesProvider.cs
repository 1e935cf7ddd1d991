/*
 * Finds the timeline that a figure has of its own for a state, by the state's name. The provider
 * asks its definition, and gives null if the definition, the entry or the entry's timeline is
 * missing, so callers must expect null.
 */
using Zell.Engine.Animation;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Gives a figure that moves as others do timelines of its own for some of its states.</summary>
public sealed class AnimatorOverridesProvider : Behaviour
{
    public AnimatorOverridesDefinition? overridesDefinition;

    public Timeline? GetTimelineOverrideForState(string stateName) => overridesDefinition?.Find(stateName)?.timelineOverride;
}

public sealed class AnimatorOverridesDefinition : DataAsset
{
    /// <summary>Whose states these are.</summary>
    public AnimatorController? controller;

    public List<AnimatorStateOverride> overrides = [];

    /// <summary>
    /// Only the name is compared: asking for "Idle" on layer 0 and then on layer 1 leaves one
    /// entry, with layer 0.
    /// </summary>
    public void AddStateIfMissing(int layerIndex, string stateName)
    {
        if (Find(stateName) is null)
        {
            overrides.Add(new AnimatorStateOverride { layerIndex = layerIndex, stateName = stateName });
        }
    }

    /// <summary>
    /// Names must match exactly, with case; of several equal ones the first counts.
    /// </summary>
    internal AnimatorStateOverride? Find(string stateName) => overrides.Find(entry => entry.stateName == stateName);
}

[Authored]
public sealed class AnimatorStateOverride
{
    public int layerIndex;
    public string stateName = "";
    public AnimationClip? clipOverride;
    public Timeline? timelineOverride;
}
