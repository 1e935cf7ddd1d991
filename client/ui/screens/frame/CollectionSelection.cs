using Zell.Clankers.Collections;

namespace Zell.Clankers.Ui;

/// <summary>What the player is looking at in the collection.</summary>
public sealed class CollectionSelection
{
    /// <summary>The vehicle that collection and upgrade show.</summary>
    public VehicleId vehicleIdSelectedInCollection;

    /// <summary>The place in the lobby that a vehicle is looked for; -1 for none in particular.</summary>
    public int vehicleSelectedLobbyIndex;
}

/// <summary>Lets screens that hide the lobby reach it.</summary>
public sealed class LobbyViewProvider
{
    private LobbyView? lobbyView;

    public LobbyView? GetLobbyView() => lobbyView is { IsAlive: true } ? lobbyView : null;

    public void SetLobbyView(LobbyView view) => lobbyView = view;
}
