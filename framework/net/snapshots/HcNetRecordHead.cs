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
        writer.WriteMark(!follows);
        if (follows)
        {
            return;
        }

        // Mostly the numbers grow, and a small one below 0 is shorter than above.
        writer.Write(Topic.Heads, previous.NetEntId + 1 - NetEntId);
        writer.Write(Topic.Heads, previous.Kind - Kind);
        var isBuiltAlike = Baselines.AreThoseOf(previous.Baselines);
        writer.Write(Topic.Heads, isBuiltAlike ? 0 : -1);
        for (var index = 0; index < HcNetBaselines.Most && !isBuiltAlike; index++)
        {
            writer.Write(Topic.Heads, previous.Baselines[index] - Baselines[index]);
        }
    }

    internal static HcNetRecordHead Read(ref AdaptiveReader reader, in HcNetRecordHead previous)
    {
        if (!reader.ReadMark())
        {
            return previous with { NetEntId = unchecked(previous.NetEntId + 1) };
        }

        var netEntId = unchecked(previous.NetEntId + 1 - reader.Read(Topic.Heads));
        var kind = unchecked(previous.Kind - reader.Read(Topic.Heads));
        if (reader.Read(Topic.Heads) == 0)
        {
            return new HcNetRecordHead(netEntId, kind, previous.Baselines);
        }

        var baselines = default(HcNetBaselines);
        for (var index = 0; index < HcNetBaselines.Most; index++)
        {
            baselines.Add(unchecked(previous.Baselines[index] - reader.Read(Topic.Heads)));
        }

        return new HcNetRecordHead(netEntId, kind, baselines);
    }
}
