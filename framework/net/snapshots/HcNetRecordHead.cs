using Zell.Engine.Transport;

namespace Zell.Halcyon.Net;

/// <summary>
/// The beginning of a record in a snapshot: whose it is, and what it is built on. It travels as the difference from the one before,
/// and most entities follow their neighbours: one number says so.
/// </summary>
internal readonly record struct HcNetRecordHead(int NetEntId, HcNetBaselines Baselines)
{
    internal void Write(ref AdaptiveWriter writer, in HcNetRecordHead previous)
    {
        var isBuiltAlike = Baselines.AreThoseOf(previous.Baselines);
        var follows = isBuiltAlike && NetEntId == previous.NetEntId + 1;
        writer.WriteMark(Topic.Neighbours, !follows);
        if (follows)
        {
            return;
        }

        // Mostly the numbers grow, and a small one below 0 is shorter than above.
        writer.Write(Topic.Numbers, previous.NetEntId + 1 - NetEntId);
        writer.Write(Topic.Baselines, isBuiltAlike ? 0 : -1);
        for (var index = 0; index < HcNetBaselines.Most && !isBuiltAlike; index++)
        {
            writer.Write(Topic.Baselines, previous.Baselines[index] - Baselines[index]);
        }
    }

    internal static HcNetRecordHead Read(ref AdaptiveReader reader, in HcNetRecordHead previous)
    {
        if (!reader.ReadMark(Topic.Neighbours))
        {
            return previous with { NetEntId = unchecked(previous.NetEntId + 1) };
        }

        var netEntId = unchecked(previous.NetEntId + 1 - reader.Read(Topic.Numbers));
        if (reader.Read(Topic.Baselines) == 0)
        {
            return new HcNetRecordHead(netEntId, previous.Baselines);
        }

        var baselines = default(HcNetBaselines);
        for (var index = 0; index < HcNetBaselines.Most; index++)
        {
            baselines.Add(unchecked(previous.Baselines[index] - reader.Read(Topic.Baselines)));
        }

        return new HcNetRecordHead(netEntId, baselines);
    }
}
