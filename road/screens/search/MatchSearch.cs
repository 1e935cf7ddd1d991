using System.Globalization;
using System.Net;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tracking;
using Zell.Engine.Diagnostics;
using Zell.Halcyon.Session;
using Zell.Vantor;
using ErrorType = Zell.Clankers.Tracking.MatchFlowTracking.ErrorType;

namespace Zell.Clankers.Road;

/// <summary>One search for a match with others: it ends once, with a server or with a reason.</summary>
[method: Inject]
public sealed class MatchSearch(
    MultiplayerContext multiplayerContext,
    MatchFlowTracking matchFlowTracking,
    IdentityManager identityManager,
    InventoryManager inventoryManager,
    VehicleManager vehicleManager,
    ILocalPersistenceManager localPersistenceManager,
    SlackService slackService,
    ClankersMatchApiWrapper matchApi)
{
    public const float MatchmakingTimeoutSecs = 120;

    private const string TimeoutReason = "Client aborted matchmaking due to client timeout";

    private MatchmakingManager? matchmakingManager;
    private Action<IPEndPoint>? found;
    private Action<string>? failed;
    private float timeLeft;
    private bool cancellationRequested;
    private bool isAuthenticated;

    public bool IsSearching { get; private set; }

    /// <summary>What the player reads of the time.</summary>
    public string Elapsed => string.Create(CultureInfo.InvariantCulture, $"{(int)(MatchmakingTimeoutSecs - timeLeft)} sec. elapsed");

    /// <param name="manager">Speaks with the matchmaker.</param>
    /// <param name="mode">What kind of match.</param>
    /// <param name="password">The number of the player's group.</param>
    /// <param name="onFound">Gets where the server is. The <see cref="MultiplayerContext"/> has what it wants to see.</param>
    /// <param name="onFailed">Gets why nothing was found; no words if the player has had enough.</param>
    public void Start(MatchmakingManager manager, MatchmakingMode mode, int password, Action<IPEndPoint> onFound, Action<string> onFailed)
    {
        (matchmakingManager, found, failed) = (manager, onFound, onFailed);
        (timeLeft, IsSearching, cancellationRequested) = (MatchmakingTimeoutSecs, true, false);
        multiplayerContext.ClearAuthenticationData();
        isAuthenticated = MultiplayerContext.DoesMatchmakingConfigUseAuthentication((int)mode);
        EngineLog.Info($"Expecting authenticated match: {isAuthenticated}");
        if (isAuthenticated)
        {
            multiplayerContext.ClientFunnelId = ClankersMatchApiWrapper.CreateMatchClientFunnelId(identityManager.GetCoreUserId());
            matchFlowTracking.RequestMatch(multiplayerContext.ClientFunnelId);
        }

        manager.StartMatchmaking(
            BuildTicketAttributes(VantorInitializer.ProgramVersion, mode, password), BuildTicketProperties(), matchApi, Complete, Fail, NoteTicket);
    }

    public void Update(float deltaTime)
    {
        timeLeft -= IsSearching ? deltaTime : 0;
        if (IsSearching && timeLeft < 0)
        {
            slackService.Post("ERROR: Client timed out waiting for a match.");
            End(TimeoutReason, ErrorType.Timeout);
            matchmakingManager!.CancelMatchmaking();
        }
    }

    /// <summary>The search ends when the matchmaker has heard of it.</summary>
    public void Cancel()
    {
        cancellationRequested = true;
        matchmakingManager?.CancelMatchmaking();
    }

    /// <summary>Players of different versions don't meet.</summary>
    internal static Dictionary<string, double> BuildTicketAttributes(string version, MatchmakingMode mode, int password)
    {
        var numbers = Array.ConvertAll(
            version.Split('.'), text => int.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : -1);
        if (numbers is [>= 0 and var major, >= 0 and var minor, >= 0 and var patch])
        {
            return new()
            {
                ["gameMode"] = (int)mode,
                ["gameVersionMajor"] = major,
                ["gameVersionMinor"] = minor,
                ["gameVersionPatch"] = patch,
                ["password"] = password,
            };
        }

        EngineLog.Error($"Wrong game version {version} - Matchmaking will probably timeout");
        return new() { ["gameMode"] = (int)MatchmakingMode.AutomationGame };
    }

    private ClientPlayerProperties BuildTicketProperties()
    {
        var chosen = localPersistenceManager.GetVehiclesSelected().Find(id => id != VehicleId.None);
        var vehicle = vehicleManager.GetVehicle(chosen);
        return new ClientPlayerProperties
        {
            PlayerName = localPersistenceManager.GetPlayerName(),
            PlayerSkill = vehicle is not null && inventoryManager.IsReady()
                ? inventoryManager.GetVehicleData((ItemType)vehicle.vehicleItemType)?.L ?? 0 : 0,
            PlayerFunnelId = multiplayerContext.ClientFunnelId,
        };
    }

    private void NoteTicket(TicketCreationRequest.TicketCreationCompletionArgs ticket)
    {
        if (isAuthenticated && IsSearching)
        {
            multiplayerContext.ClientMatchmakingTicketId = ticket.TicketId;
            matchFlowTracking.Ticket(multiplayerContext.ClientFunnelId, ticket.TicketId);
        }
    }

    private void Complete(string ticketId, MatchConnectionData data)
    {
        if (!IsSearching)
        {
            return;
        }

        if (string.IsNullOrEmpty(data.ServerEndpoint))
        {
            End("Null or empty endpoint data", ErrorType.Unknown);
            return;
        }

        if (!IPEndPoint.TryParse(data.ServerEndpoint, out var endPoint) || endPoint.Port == 0)
        {
            End($"There is no server '{data.ServerEndpoint}'.", ErrorType.Unknown);
            return;
        }

        if (isAuthenticated)
        {
            var token = Hash128Utility.GuidToHash128(data.PlayerMatchToken ?? "");
            if (token == default)
            {
                End("The match came without what lets the player in.", ErrorType.Unknown);
                return;
            }

            multiplayerContext.ClientAuthenticationToken = token;
            matchFlowTracking.MatchFound(multiplayerContext.ClientFunnelId, ticketId);
        }

        IsSearching = false;
        EngineLog.Info($"Matchmaking Succeeded! Got server :{endPoint}");
        found!(endPoint);
    }

    private void Fail(string? reason) => End(reason ?? "", cancellationRequested ? ErrorType.CanceledByUser : ErrorType.Unknown);

    /// <summary>Only the first reason counts.</summary>
    private void End(string reason, ErrorType type)
    {
        if (!IsSearching)
        {
            return;
        }

        IsSearching = false;
        matchFlowTracking.Error(
            multiplayerContext.ClientFunnelId, multiplayerContext.ClientMatchmakingTicketId, multiplayerContext.AuthenticatedMatchId, (int)type, reason);
        if (type != ErrorType.CanceledByUser)
        {
            EngineLog.Warning($"Matchmaking Failed - {reason}");
            slackService.Post($"ERROR: Matchmaking Failed - {reason}");
        }

        failed!(type == ErrorType.CanceledByUser ? "" : reason);
    }
}
