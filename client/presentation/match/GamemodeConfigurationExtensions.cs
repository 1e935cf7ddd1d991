using Zell.Clankers.Simulation;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

public static class GamemodeConfigurationExtensions
{
    /// <summary>Lets a session with a picture show the game that its rules play.</summary>
    public static GamemodePresentationState CreateAndAddPresentationStateToSession(
        this GamemodeConfiguration configuration, IHcSession session)
    {
        var states = CreatePresentationStates(configuration);
        if (configuration.ModeIdentifier == GamemodeIdentifier.VorazAreVude)
        {
            var coinMatch = new VorazAreVudePresentationState(configuration.titleKey, configuration.hudPrefab, states);
            session.AddSessionState(coinMatch);
            return coinMatch;
        }

        var freeRoam = new FreeRoamPresentationState(configuration.titleKey, states);
        session.AddSessionState(freeRoam);
        return freeRoam;
    }

    private static IHcSessionState[] CreatePresentationStates(GamemodeConfiguration configuration)
    {
        var states = new List<IHcSessionState>();
        HcAddressableReferencePairUtility.CreatePresentationStates(configuration.genericStates, states);
        HcAddressableReferencePairUtility.CreatePresentationStates(configuration.prefabStates, states);
        HcAddressableReferencePairUtility.CreatePresentationStates(configuration.sceneStates, states);
        return [.. states];
    }
}
