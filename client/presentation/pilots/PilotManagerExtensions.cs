using Zell.Clankers.Collections;

namespace Zell.Clankers.Presentation;

public static class PilotManagerExtensions
{
    /// <summary>What is loaded only where there is a picture.</summary>
    private const int Picture = 1;

    /// <summary>Lets a player's vehicle seat that pilot.</summary>
    /// <exception cref="ArgumentException">There is no pilot of that name.</exception>
    public static PilotPlayerState GetPilotPlayerState(this PilotManager pilots, string pilotName) =>
        pilots.GetPilotDefinition(pilotName) is { } pilot
            ? new PilotPlayerState(pilot.prefab, Picture)
            : throw new ArgumentException($"There is no pilot '{pilotName}'.", nameof(pilotName));
}
