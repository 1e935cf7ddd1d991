using Zell.Engine.Content;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Simulation;

/// <summary>A game that can be played, as content describes it: how long it takes, and what belongs to it besides the level.</summary>
public abstract class GamemodeConfiguration : DataAsset
{
    public string identifer = "gamemode";

    /// <summary>The text that names it to players.</summary>
    public string titleKey = "#gamemode";

    public float introDurationSecs = 10;
    public float countdownDurationSecs = 10;
    public float matchDurationSecs = 20;
    public float outroDurationSecs = 10;
    public int requiredPlayersToStart = 1;
    public float minPlayerWaitDurationSecs = 5;
    public float respawnDuration = 7;

    public HcAddressableSimulationPresentationStateFactoryPair[] genericStates = [];
    public HcAddressableSimulationPresentationPrefabPair[] prefabStates = [];
    public HcAddressableSimulationPresentationScenePair[] sceneStates = [];

    /// <summary>The display of the game; may be none.</summary>
    public HcAddressableReference<SceneObject> hudPrefab;

    public abstract GamemodeIdentifier ModeIdentifier { get; }

    public abstract GamemodeSimulationState CreateAndAddSimulationStateToSession(IHcSession session);

    protected IHcSessionState[] CreateSimulationStates()
    {
        var states = new List<IHcSessionState>();
        HcAddressableReferencePairUtility.CreateSimulationStates(genericStates, states);
        HcAddressableReferencePairUtility.CreateSimulationStates(prefabStates, states);
        HcAddressableReferencePairUtility.CreateSimulationStates(sceneStates, states);
        return [.. states];
    }
}

/// <summary>Driving about without an end; of the times only intro and respawn count.</summary>
public sealed class FreeRoamConfiguration : GamemodeConfiguration
{
    public override GamemodeIdentifier ModeIdentifier => GamemodeIdentifier.FreeRoam;

    public override GamemodeSimulationState CreateAndAddSimulationStateToSession(IHcSession session)
    {
        var state = new FreeRoamSimulationState(introDurationSecs, respawnDuration, CreateSimulationStates());
        session.AddSessionState(state);
        return state;
    }
}

/// <summary>Two teams carry coins into their drop zones.</summary>
public sealed class VorazAreVudeConfiguration : GamemodeConfiguration
{
    public override GamemodeIdentifier ModeIdentifier => GamemodeIdentifier.VorazAreVude;

    public override GamemodeSimulationState CreateAndAddSimulationStateToSession(IHcSession session)
    {
        var state = new VorazAreVudeSimulationState(
            introDurationSecs,
            countdownDurationSecs,
            matchDurationSecs,
            outroDurationSecs,
            requiredPlayersToStart,
            minPlayerWaitDurationSecs,
            respawnDuration,
            CreateSimulationStates());
        session.AddSessionState(state);
        return state;
    }
}
