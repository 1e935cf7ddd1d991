using System.Diagnostics;
using System.Net;
using System.Net.Sockets;

namespace Zell.Clankers.Matchmaking.Qos;

/// <summary>Sends packets to servers and counts what comes back, and when.</summary>
/// <param name="title">Whom the servers see asking; for people who read traffic.</param>
internal sealed class QosProbe(QosServer[] servers, string title)
{
    // Once nothing has come for so long, the rest counts as lost.
    private static readonly TimeSpan LongestSilence = TimeSpan.FromSeconds(0.5);

    public int RequestsPerEndpoint { get; init; } = 5;

    public TimeSpan Timeout { get; init; } = TimeSpan.FromSeconds(10);

    public string Title { get; } = title;

    /// <summary>One result a server, in their order.</summary>
    public async Task<Result[]> Run(CancellationToken cancelled)
    {
        var results = new Result[servers.Length];
        var end = Stopwatch.GetTimestamp() + (long)(Timeout.TotalSeconds * Stopwatch.Frequency);
        for (var i = 0; i < servers.Length; i++)
        {
            results[i] = await Probe(servers[i], end, cancelled).ConfigureAwait(false);
        }

        return results;
    }

    private async Task<Result> Probe(QosServer server, long end, CancellationToken cancelled)
    {
        if (server.BackoffUntilUtc > DateTime.UtcNow
            || !IPAddress.TryParse(string.IsNullOrEmpty(server.ipv4) ? server.ipv6 : server.ipv4, out var address))
        {
            return new Result();
        }

        using var socket = new Socket(address.AddressFamily, SocketType.Dgram, ProtocolType.Udp);
        var sent = new long[RequestsPerEndpoint];
        var first = (uint)Random.Shared.Next();
        var result = new Result { RequestsSent = (uint)RequestsPerEndpoint };
        try
        {
            await socket.ConnectAsync(address, server.port, cancelled).ConfigureAwait(false);
            var packet = new byte[QosPacket.Size];
            for (var i = 0; i < sent.Length; i++)
            {
                QosPacket.WriteQuestion(packet, first + (uint)i);
                sent[i] = Stopwatch.GetTimestamp();
                await socket.SendAsync(packet, cancelled).ConfigureAwait(false);
            }

            await Receive(socket, sent, first, end, result, cancelled).ConfigureAwait(false);
        }
        catch (SocketException)
        {
            // Nobody listens there: what didn't come counts as lost.
        }

        return result;
    }

    private static async Task Receive(Socket socket, long[] sent, uint first, long end, Result result, CancellationToken cancelled)
    {
        var packet = new byte[64];
        double latencies = 0;
        while (result.ResponsesReceived < sent.Length && Stopwatch.GetTimestamp() < end)
        {
            using var silence = CancellationTokenSource.CreateLinkedTokenSource(cancelled);
            silence.CancelAfter(LongestSilence);
            int count;
            try
            {
                count = await socket.ReceiveAsync(packet, silence.Token).ConfigureAwait(false);
            }
            catch (OperationCanceledException) when (!cancelled.IsCancellationRequested)
            {
                return;
            }

            var isAnswer = QosPacket.TryReadAnswer(packet.AsSpan(0, count), out var number, out var flowControl, out var units);
            var index = number - first;
            if (!isAnswer || index >= sent.Length)
            {
                result.InvalidResponses++;
            }
            else if (sent[index] == 0)
            {
                result.DuplicateResponses++;
            }
            else
            {
                latencies += Stopwatch.GetElapsedTime(sent[index]).TotalMilliseconds;
                sent[index] = 0;
                result.ResponsesReceived++;
                result.AverageLatencyMs = (uint)Math.Round(latencies / result.ResponsesReceived);
                (result.FcType, result.FcUnits) = (flowControl, units);
            }
        }
    }

    public sealed class Result
    {
        public uint RequestsSent { get; set; }

        public uint ResponsesReceived { get; set; }

        public uint AverageLatencyMs { get; set; }

        public float PacketLoss => RequestsSent == 0 ? 1 : 1 - ((float)ResponsesReceived / RequestsSent);

        public uint InvalidResponses { get; set; }

        public uint DuplicateResponses { get; set; }

        /// <summary>How the server wants to be asked less; 0 if it doesn't.</summary>
        public int FcType { get; set; }

        public byte FcUnits { get; set; }
    }
}
