using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Driving about has no display of its own.</summary>
public sealed class FreeRoamPresentationState(string gamemodeTitleKey, params IHcSessionState[] childStates)
    : GamemodePresentationState(gamemodeTitleKey, default, childStates);
