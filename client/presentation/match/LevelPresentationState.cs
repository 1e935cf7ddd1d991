using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>What is seen of a level.</summary>
public sealed class LevelPresentationState(
    HcAddressableReference<SceneObject> gamemodeCinematicsPrefabReference,
    params IHcSessionState[] childStates) : HcSessionStateGroup(childStates)
{
    /// <summary>The shots that open and close a match here; may be none.</summary>
    public HcAddressableReference<SceneObject> GamemodeCinematicsPrefabReference => gamemodeCinematicsPrefabReference;
}
