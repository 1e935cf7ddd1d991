using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>
/// The beginning of a record in a snapshot: whose it is, of which kind, and what it is built on. It travels as the difference from
/// the one before, and most entities follow their neighbours in everything: one number says so.
/// </summary>
internal readonly record struct HcNetRecordHead(int NetEntId, int Kind, HcNetBaselines Baselines)
{
    internal void Write(ref AdaptiveWriter writer, in HcNetRecordHead previous)
    {
        var follows = NetEntId == previous.NetEntId + 1 && Kind == previous.Kind && Baselines.AreThoseOf(previous.Baselines);
        writer.Write(follows ? 0 : 1);
        if (follows)
        {
            return;
        }

        writer.Write(NetEntId - previous.NetEntId - 1);
        writer.Write(Kind - previous.Kind);
        for (var index = 0; index < HcNetBaselines.Most; index++)
        {
            writer.Write(Baselines[index] - previous.Baselines[index]);
        }
    }

    internal static HcNetRecordHead Read(ref AdaptiveReader reader, in HcNetRecordHead previous)
    {
        if (reader.Read() == 0)
        {
            return previous with { NetEntId = unchecked(previous.NetEntId + 1) };
        }

        var netEntId = unchecked(previous.NetEntId + reader.Read() + 1);
        var kind = unchecked(previous.Kind + reader.Read());
        var baselines = default(HcNetBaselines);
        for (var index = 0; index < HcNetBaselines.Most; index++)
        {
            baselines.Add(unchecked(previous.Baselines[index] + reader.Read()));
        }

        return new HcNetRecordHead(netEntId, kind, baselines);
    }
}
