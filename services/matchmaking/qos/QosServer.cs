using System.Globalization;

namespace Zell.Clankers.Matchmaking.Qos;

/// <summary>A machine that answers probes, near where matches run.</summary>
public sealed class QosServer
{
    public long locationid;
    public string? regionid;
    public string? ipv4;
    public string? ipv6;
    public ushort port;

    /// <summary>It asked not to be probed until then.</summary>
    internal DateTime BackoffUntilUtc { get; set; }

    public override string ToString() =>
        string.Format(CultureInfo.InvariantCulture, "{0}:{1}", string.IsNullOrEmpty(ipv4) ? ipv6 : ipv4, port);
}
