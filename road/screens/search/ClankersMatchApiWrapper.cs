using System.Text;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Services;
using Zell.Vantor;

namespace Zell.Clankers.Road;

/// <summary>Gets tickets for matches, and the results of matches, from the game's backend.</summary>
public sealed class ClankersMatchApiWrapper(IJsonRpc jsonRpc, VantorRunConfiguration configuration) : ITicketCreationProvider
{
    public const string CUSTOM_PROPERTIES_KEY = "customProperties";
    public const string QOS_INFO_KEY = "qosticketinfo";

    private static readonly string[] Required = ["gameMode", "gameVersionMajor", "gameVersionMinor", "gameVersionPatch"];

    private readonly ClankersMatchApi clankersApi = new(jsonRpc, configuration.ServerUrl);

    /// <summary>A number under which the steps of one search are found again.</summary>
    public static long CreateMatchClientFunnelId(long coreUserId) => coreUserId ^ DateTime.Now.Ticks;

    public void CreateTicket(
        IReadOnlyDictionary<string, double> attributes,
        IReadOnlyDictionary<string, byte[]> properties,
        Action<CreateTicketResponse>? onResponse,
        Action<CreateTicketError>? onError)
    {
        if (Array.Find(Required, name => !attributes.ContainsKey(name)) is { } missing)
        {
            onError?.Invoke(new CreateTicketError(-1, $"missing {missing}"));
            return;
        }

        if (!properties.TryGetValue(CUSTOM_PROPERTIES_KEY, out var customProperties))
        {
            onError?.Invoke(new CreateTicketError(-1, $"missing {CUSTOM_PROPERTIES_KEY}"));
            return;
        }

        var request = new ClankersRequestMatchRequestDto
        {
            MatchAttributes = new ClankersMatchAttributesDto
            {
                GameMode = (int)attributes[Required[0]],
                GameVersionMajor = (int)attributes[Required[1]],
                GameVersionMinor = (int)attributes[Required[2]],
                GameVersionPatch = (int)attributes[Required[3]],
                Password = (int)attributes.GetValueOrDefault("password"),
            },
            PlayerProperties = new ClankersPlayerPropertiesDto
            {
                CustomProperties = Encoding.UTF8.GetString(customProperties),
                QosInfo = properties.TryGetValue(QOS_INFO_KEY, out var qosInfo) ? Encoding.UTF8.GetString(qosInfo) : null,
            },
        };
        clankersApi.RequestMatch(
            request,
            response => onResponse?.Invoke(new CreateTicketResponse(response.TicketId, response.Token)),
            error => onError?.Invoke(new CreateTicketError(error.JsonRpcErrorCode, error.Message)));
    }

    public void GetMatchResults(
        ClankersEndMatchResultsRequestDto dto, Action<ClankersEndMatchResultsDto> onResponse, Action<ErrorResult> onError) =>
        clankersApi.GetEndMatchResults(dto, onResponse, onError);
}
