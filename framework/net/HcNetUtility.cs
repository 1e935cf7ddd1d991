using System.Net;
using Zell.Engine;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>Small helpers around replicated entities, remote calls and times.</summary>
public static partial class HcNetUtility
{
    /// <summary>A clock in milliseconds that wraps around after seven weeks: only differences mean anything.</summary>
    public static uint GetTimestampMs() => unchecked((uint)(long)(Runtime.Current.Time.RealTimeSinceStart * 1000));

    public static string ToAddressString(IPEndPoint endPoint) => endPoint.Address.ToString();

    internal static string Describe(IPEndPoint? endPoint) =>
        endPoint is null ? "" : $"{ToAddressString(endPoint)} {endPoint.Port} {endPoint.AddressFamily}";

    public static void WriteHash128(ref BitWriter writer, Hash128 hash)
    {
        writer.WriteUInt(hash.X);
        writer.WriteUInt(hash.Y);
        writer.WriteUInt(hash.Z);
        writer.WriteUInt(hash.W);
    }

    public static Hash128 ReadHash128(ref BitReader reader) =>
        new(reader.ReadUInt(), reader.ReadUInt(), reader.ReadUInt(), reader.ReadUInt());
}
