using System.Net.Http.Headers;
using System.Text;
using System.Text.Json;
using Orvane.Core;
using Zell.Engine;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Zell.Clankers.Matchmaking.Qos;

/// <summary>Finds the servers of a fleet that can be probed.</summary>
/// <param name="address">Where the matchmaker answers.</param>
/// <param name="sessionKey">Anybody may ask, but a player is heard where others ask too much.</param>
public sealed class QosDiscoveryAsyncWrapper(string address, Func<string?> sessionKey)
{
    private static readonly Log<QosDiscoveryAsyncWrapper> Log = new();
    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(5);

    public QosServer[] Servers { get; private set; } = [];

    public bool IsDone { get; private set; }

    /// <param name="discoveryTimeoutSec">Has no effect.</param>
    /// <param name="onCompletion">Gets the servers, or none.</param>
    public async void Start(string fleetId, int discoveryTimeoutSec, Action<QosServer[]> onCompletion)
    {
        var id = fleetId?.Trim();
        if (string.IsNullOrEmpty(id))
        {
            throw new ArgumentException("fleetId was null or empty; skipping discovery");
        }

        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Get, $"{address.TrimEnd('/')}/fleets/{Uri.EscapeDataString(id)}");
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", sessionKey());
            var answer = await Runtime.Current.Web.Send(request, Patience);
            Servers = (int)answer.Status == 200
                ? JsonSerializer.Deserialize<QosServer[]>(Encoding.UTF8.GetString(answer.Body)) ?? Servers
                : throw new HttpRequestException($"The matchmaker answered {(int)answer.Status}.");
        }
        catch (OperationCanceledException)
        {
            return;
        }
        catch (Exception exception) when (exception is HttpRequestException or TimeoutException or JsonException)
        {
            Log.Warning(exception.Message);
        }

        IsDone = true;
        onCompletion(Servers);
    }
}
