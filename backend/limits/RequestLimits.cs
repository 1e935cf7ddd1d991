using System.Net;
using System.Threading.RateLimiting;

namespace Zell.Clankers.Backend.Limits;

/// <summary>
/// How much one address may ask for. A whole school may sit behind one, so there is room for a hundred players; a flood is cut off.
/// Who is logged in has a small share of his own, which nobody else at his address can use up.
/// </summary>
internal sealed class RequestLimits : IDisposable
{
    /// <summary>A large request counts as several.</summary>
    private const int BytesOfOne = 1 << 14;

    private readonly PartitionedRateLimiter<IPAddress>? requests;
    private readonly PartitionedRateLimiter<IPAddress>? accounts;
    private readonly PartitionedRateLimiter<long>? players;
    private readonly int mostAtOnce;

    public RequestLimits(IConfiguration configuration)
    {
        if (configuration.GetValue("Limits:On", true))
        {
            mostAtOnce = configuration.GetValue("Limits:Requests", 1000);
            requests = Buckets(mostAtOnce, configuration.GetValue("Limits:RequestsPerSecond", 200), TimeSpan.FromSeconds(1));
            accounts = Buckets(configuration.GetValue("Limits:NewAccounts", 100), 1, TimeSpan.FromSeconds(10));
            players = PartitionedRateLimiter.Create<long, long>(player => RateLimitPartition.GetTokenBucketLimiter(player, _ => Bucket(60, 5, TimeSpan.FromSeconds(1))));
        }
    }

    /// <param name="findPlayer">Who is logged in there, 0 for nobody; asked only once the address has used up its share.</param>
    /// <exception cref="TooManyException">There is no share left.</exception>
    public void CountRequest(HttpContext context, Func<HttpContext, long> findPlayer)
    {
        var count = (int)Math.Min(1 + ((context.Request.ContentLength ?? 0) / BytesOfOne), mostAtOnce);
        if (Refuse(requests, Household(context), count) is { } wait && !(findPlayer(context) is not 0 and var player && Refuse(players, player, 1) is null))
        {
            throw new TooManyException(wait);
        }
    }

    /// <exception cref="TooManyException">The address has used up its share.</exception>
    public void CountNewAccount(HttpContext context)
    {
        if (Refuse(accounts, Household(context), 1) is { } wait)
        {
            throw new TooManyException(wait);
        }
    }

    public void Dispose()
    {
        requests?.Dispose();
        accounts?.Dispose();
        players?.Dispose();
    }

    private static PartitionedRateLimiter<IPAddress> Buckets(int most, int refill, TimeSpan period) =>
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(address => RateLimitPartition.GetTokenBucketLimiter(address, _ => Bucket(most, refill, period)));

    private static TokenBucketRateLimiterOptions Bucket(int most, int refill, TimeSpan period) =>
        new() { TokenLimit = most, TokensPerPeriod = refill, ReplenishmentPeriod = period, AutoReplenishment = true };

    /// <returns>How long to wait; nothing if there is a share left.</returns>
    private static TimeSpan? Refuse<T>(PartitionedRateLimiter<T>? limiter, T who, int count)
    {
        using var lease = limiter?.AttemptAcquire(who, count);
        return lease is null or { IsAcquired: true } ? null
            : lease.TryGetMetadata(MetadataName.RetryAfter, out var wait) ? wait : TimeSpan.FromSeconds(1);
    }

    /// <summary>With IPv6 each household has 2^64 addresses of its own.</summary>
    private static IPAddress Household(HttpContext context)
    {
        var address = context.Connection.RemoteIpAddress ?? IPAddress.None;
        if (address.IsIPv4MappedToIPv6)
        {
            return address.MapToIPv4();
        }

        if (address.AddressFamily != System.Net.Sockets.AddressFamily.InterNetworkV6)
        {
            return address;
        }

        var bytes = address.GetAddressBytes();
        Array.Clear(bytes, 8, 8);
        return new IPAddress(bytes);
    }
}
