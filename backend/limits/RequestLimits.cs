using System.Net;
using System.Threading.RateLimiting;
using Microsoft.AspNetCore.Connections;
using Microsoft.AspNetCore.Http.Features;
using Zell.Engine.Transport;

namespace Zell.Clankers.Backend.Limits;

/// <summary>
/// How much one address may ask for. A whole school may sit behind one, so there is room for a hundred players; a flood is cut off.
/// Each player has a small share of his own, which nobody else at his address can use up.
/// </summary>
internal sealed class RequestLimits : IDisposable
{
    /// <summary>Of a call. A long report of a crash is the largest there is.</summary>
    public const int MostBytes = 1 << 20;

    /// <summary>A large request counts as several.</summary>
    private const int BytesOfOne = 1 << 14;

    private readonly Refusals refusals;
    private readonly PartitionedRateLimiter<IPAddress>? requests;
    private readonly PartitionedRateLimiter<IPAddress>? accounts;
    private readonly PartitionedRateLimiter<long>? players;
    private readonly PartitionedRateLimiter<IPAddress>? connections;
    private readonly int mostAtOnce;

    public RequestLimits(IConfiguration configuration, ILogger<RequestLimits> log)
    {
        refusals = new Refusals(log);
        if (configuration.GetValue("Limits:On", true))
        {
            mostAtOnce = configuration.GetValue("Limits:Requests", 1000);
            requests = Buckets(mostAtOnce, configuration.GetValue("Limits:RequestsPerSecond", 200), TimeSpan.FromSeconds(1));
            accounts = Buckets(configuration.GetValue("Limits:NewAccounts", 100), 1, TimeSpan.FromSeconds(10));
            players = PartitionedRateLimiter.Create<long, long>(player => RateLimitPartition.GetTokenBucketLimiter(player, _ => Bucket(60, 5, TimeSpan.FromSeconds(1))));
            connections = PartitionedRateLimiter.CreateChained(
                Places(address => address, configuration.GetValue("Limits:Connections", 250)), Places(_ => IPAddress.Any, 20_000));
        }
    }

    /// <summary>Serves a connection, or closes it if its address has too many: idle ones would keep everybody else out.</summary>
    public async Task Serve(ConnectionContext connection, ConnectionDelegate next)
    {
        var household = Household.Of((connection.RemoteEndPoint as IPEndPoint)?.Address);
        using var place = connections?.AttemptAcquire(household);
        if (place is null or { IsAcquired: true })
        {
            await next(connection);
        }
        else
        {
            refusals.Add(household);
        }
    }

    /// <param name="findPlayer">Whose request it is, 0 for nobody's; asked only once the address has used up its share.</param>
    /// <exception cref="TooManyException">There is no share left.</exception>
    public async Task CountRequest(HttpContext context, Func<HttpContext, Task<long>> findPlayer)
    {
        var count = (int)Math.Min(1 + (BytesOf(context) / BytesOfOne), mostAtOnce);
        if (Refuse(requests, Household.Of(context.Connection.RemoteIpAddress), count) is { } wait && !(await findPlayer(context) is not 0 and var player && Refuse(players, player, 1) is null))
        {
            throw new TooManyException(wait);
        }
    }

    /// <exception cref="TooManyException">The address has used up its share.</exception>
    public void CountNewAccount(HttpContext context)
    {
        if (Refuse(accounts, Household.Of(context.Connection.RemoteIpAddress), 1) is { } wait)
        {
            throw new TooManyException(wait);
        }
    }

    public void Dispose()
    {
        requests?.Dispose();
        accounts?.Dispose();
        players?.Dispose();
        connections?.Dispose();
    }

    /// <summary>Who doesn't say how much will come may send as much as is allowed.</summary>
    private static long BytesOf(HttpContext context) =>
        context.Request.ContentLength ?? (context.Features.Get<IHttpRequestBodyDetectionFeature>() is { CanHaveBody: true } ? MostBytes : 0);

    private static PartitionedRateLimiter<IPAddress> Buckets(int most, int refill, TimeSpan period) =>
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(address => RateLimitPartition.GetTokenBucketLimiter(address, _ => Bucket(most, refill, period)));

    private static PartitionedRateLimiter<IPAddress> Places(Func<IPAddress, IPAddress> whoShares, int most) => PartitionedRateLimiter.Create<IPAddress, IPAddress>(
        address => RateLimitPartition.GetConcurrencyLimiter(whoShares(address), _ => new ConcurrencyLimiterOptions { PermitLimit = most }));

    private static TokenBucketRateLimiterOptions Bucket(int most, int refill, TimeSpan period) =>
        new() { TokenLimit = most, TokensPerPeriod = refill, ReplenishmentPeriod = period, AutoReplenishment = true };

    /// <returns>How long to wait; nothing if there is a share left.</returns>
    private static TimeSpan? Refuse<T>(PartitionedRateLimiter<T>? limiter, T who, int count)
    {
        using var lease = limiter?.AttemptAcquire(who, count);
        return lease is null or { IsAcquired: true } ? null
            : lease.TryGetMetadata(MetadataName.RetryAfter, out var wait) ? wait : TimeSpan.FromSeconds(1);
    }
}
