using Orvane.Core;
using Zell.Engine.Scenes;
using Zell.Vantor;

namespace Zell.Clankers.Matchmaking;

/// <summary>Looks for matches as long as its scene object stands.</summary>
/// <typeparam name="T">What a ticket tells about its player: a record with public fields.</typeparam>
public class MatchmakingManagerBehaviour<T> : Behaviour
{
    private MatchmakingManager<T>? manager;

    private MatchmakingManager<T> Manager => manager ??= Create();

    /// <summary>Looks for a match. One of <paramref name="onCompletion"/> and <paramref name="onError"/> tells how it ended.</summary>
    /// <param name="onCompletion">Gets the ticket's id and where the match is.</param>
    /// <param name="onTicketCreated">Gets the ticket, or why there is none.</param>
    public void StartMatchmaking(
        IReadOnlyDictionary<string, double> ticketAttributes,
        T ticketProperties,
        ITicketCreationProvider ticketCreationProvider,
        Action<string, MatchConnectionData> onCompletion,
        Action<string?> onError,
        Action<TicketCreationRequest.TicketCreationCompletionArgs> onTicketCreated) =>
        Manager.StartMatchmaking(ticketAttributes, ticketProperties, ticketCreationProvider, onCompletion, onError, onTicketCreated);

    public void CancelMatchmaking() => manager?.CancelMatchmaking();

    protected override void OnUpdate() => manager?.Update();

    protected override void OnDestroy() => manager?.Abandon();

    private static MatchmakingManager<T> Create()
    {
        var configuration = ConfigurationProvider.Instance;
        var sdk = Bootstrapper.Instance?.GetInitializer<VantorInitializer>();
        return new MatchmakingManager<T>(
            configuration?.GetConfiguration<MultiplayClientConfiguration>()?.FleetId ?? "",
            configuration?.GetConfiguration<VantorRunConfiguration>()?.ServerUrl ?? "",
            () => sdk?.SessionKeyProvider?.Get());
    }
}
