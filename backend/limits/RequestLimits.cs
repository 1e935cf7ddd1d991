using System.Net;
using System.Threading.RateLimiting;

namespace Zell.Clankers.Backend.Limits;

/// <summary>
/// How much one address may ask for. A whole school may sit behind one, so there is room for a hundred players; a flood is cut off.
/// </summary>
internal sealed class RequestLimits : IDisposable
{
    /// <summary>A large request counts as several.</summary>
    private const int BytesOfOne = 1 << 14;

    private readonly PartitionedRateLimiter<IPAddress>? requests;
    private readonly PartitionedRateLimiter<IPAddress>? accounts;
    private readonly int mostAtOnce;

    public RequestLimits(IConfiguration configuration)
    {
        if (configuration.GetValue("Limits:On", true))
        {
            mostAtOnce = configuration.GetValue("Limits:Requests", 1000);
            requests = Buckets(mostAtOnce, configuration.GetValue("Limits:RequestsPerSecond", 200), TimeSpan.FromSeconds(1));
            accounts = Buckets(configuration.GetValue("Limits:NewAccounts", 100), 1, TimeSpan.FromSeconds(10));
        }
    }

    /// <exception cref="TooManyException">The address has used up its share.</exception>
    public void CountRequest(HttpContext context) =>
        Count(requests, context, (int)Math.Min(1 + ((context.Request.ContentLength ?? 0) / BytesOfOne), mostAtOnce));

    /// <inheritdoc cref="CountRequest"/>
    public void CountNewAccount(HttpContext context) => Count(accounts, context, 1);

    public void Dispose()
    {
        requests?.Dispose();
        accounts?.Dispose();
    }

    private static PartitionedRateLimiter<IPAddress> Buckets(int most, int refill, TimeSpan period) =>
        PartitionedRateLimiter.Create<IPAddress, IPAddress>(address => RateLimitPartition.GetTokenBucketLimiter(address, _ => new TokenBucketRateLimiterOptions
        {
            TokenLimit = most,
            TokensPerPeriod = refill,
            ReplenishmentPeriod = period,
            AutoReplenishment = true,
        }));

    private static void Count(PartitionedRateLimiter<IPAddress>? limiter, HttpContext context, int count)
    {
        if (limiter is null)
        {
            return;
        }

        using var lease = limiter.AttemptAcquire(Household(context.Connection.RemoteIpAddress ?? IPAddress.None), count);
        if (!lease.IsAcquired)
        {
            throw new TooManyException(lease.TryGetMetadata(MetadataName.RetryAfter, out var wait) ? wait : TimeSpan.FromSeconds(1));
        }
    }

    /// <summary>With IPv6 each household has 2^64 addresses of its own.</summary>
    private static IPAddress Household(IPAddress address)
    {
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
