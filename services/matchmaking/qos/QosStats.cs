namespace Zell.Clankers.Matchmaking.Qos;

/// <summary>Remembers what was measured of each server; the newest counts most.</summary>
/// <param name="history">So many results of each are kept.</param>
/// <param name="weightOfNewest">Its share in the average; the older ones share the rest.</param>
internal sealed class QosStats(int history, float weightOfNewest)
{
    private readonly Dictionary<string, List<QosProbe.Result>> results = [];

    public void AddResult(string server, QosProbe.Result result)
    {
        if (result.ResponsesReceived == 0)
        {
            return;
        }

        if (!results.TryGetValue(server, out var known))
        {
            results.Add(server, known = []);
        }

        known.Add(result);
        known.RemoveRange(0, Math.Max(0, known.Count - history));
    }

    public bool TryGetWeightedAverage(string server, out float latencyMs, out float packetLoss)
    {
        if (!results.TryGetValue(server, out var known))
        {
            (latencyMs, packetLoss) = (0, 1);
            return false;
        }

        var older = known.SkipLast(1).ToList();
        latencyMs = Average(known[^1].AverageLatencyMs, older.Select(result => (float)result.AverageLatencyMs));
        packetLoss = Average(known[^1].PacketLoss, older.Select(result => result.PacketLoss));
        return true;
    }

    private float Average(float newest, IEnumerable<float> older) =>
        newest + ((1 - weightOfNewest) * (older.DefaultIfEmpty(newest).Average() - newest));
}
