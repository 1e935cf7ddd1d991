using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Halcyon.Net;

/// <summary>
/// What one end of a connection knows of the other: its clock, the snapshots that the client has, the inputs that the server
/// has. Times are milliseconds.
/// </summary>
public struct HcNetSnapshotAckComponent : IComponent
{
    private const int SnapshotWindow = 8;
    private const int InputWindow = 16;
    private const int MaxBaselineAge = 15;

    /// <summary>The other end's time in its newest message; 0 before the first.</summary>
    public uint LastReceivedRemoteTime;

    /// <summary>Our time when that message was read.</summary>
    public uint LastReceiveTimestamp;

    /// <summary>The other end has a message that we sent then or later; 0 while it has said nothing of it.</summary>
    public uint LastReturnedTime;

    public float EstimatedRtt;

    public float DeviationRtt;

    /// <summary>The newest snapshot that the client has read whole; 0 when it can't be built on.</summary>
    public uint ClientLastReceivedSnapshotTick;

    /// <summary>Flag k: the client also has the snapshot of k ticks before.</summary>
    public HcNetBitFlags8 ClientSnapshotAckMask;

    public uint ServerLastSentSnapshotTick;

    /// <summary>The size in bytes of that snapshot, for developers.</summary>
    public int ServerLastSentSnapshotSize;

    /// <summary>Flag k: the server has the input for k ticks after its snapshot.</summary>
    public HcNetBitFlags16 ServerInputAckMask;

    /// <summary>The time to send back: the other end's own, less the time that we have kept it.</summary>
    public readonly uint ReturnTime(uint localTime) =>
        LastReceivedRemoteTime == 0 ? 0 : unchecked(LastReceivedRemoteTime + LastReceiveTimestamp - localTime);

    /// <summary>Takes the times of a message. Messages that were overtaken say nothing.</summary>
    /// <param name="remoteTime">When the other end sent it, by its clock.</param>
    /// <param name="localTimeMinusRtt">What the other end sent back of our own time; 0 for nothing.</param>
    /// <param name="localTime">Now.</param>
    public void UpdateRemoteTime(uint remoteTime, uint localTimeMinusRtt, uint localTime)
    {
        // Clocks wrap around after seven weeks, so only differences count.
        var isNewer = LastReceivedRemoteTime == 0 || unchecked((int)(remoteTime - LastReceivedRemoteTime)) > 0;
        if (remoteTime == 0 || !isNewer)
        {
            return;
        }

        LastReceivedRemoteTime = remoteTime;
        LastReceiveTimestamp = localTime;
        if (localTimeMinusRtt == 0)
        {
            return;
        }

        LastReturnedTime = localTimeMinusRtt;
        float sample = unchecked(localTime - localTimeMinusRtt);
        EstimatedRtt = EstimatedRtt == 0 ? sample : (0.125f * sample) + (0.875f * EstimatedRtt);
        DeviationRtt = (0.75f * DeviationRtt) + (0.25f * MathF.Abs(sample - EstimatedRtt));
    }

    /// <summary>On a client: notes a snapshot that was read whole.</summary>
    public void UpdateClientSnapshotAck(uint receivedSnapshotTick)
    {
        var mask = new HcNetBitFlags8(1);
        for (var bit = 0; bit < SnapshotWindow; bit++)
        {
            var tick = unchecked((int)(ClientLastReceivedSnapshotTick - bit));
            var age = unchecked((int)receivedSnapshotTick - tick);
            if (ClientSnapshotAckMask[bit] && tick > 0 && age is > 0 and < SnapshotWindow)
            {
                mask[age] = true;
            }
        }

        ClientLastReceivedSnapshotTick = receivedSnapshotTick;
        ClientSnapshotAckMask = mask;
    }

    /// <summary>On a client: forgets all snapshots, so that the server sends everything in full until the next good one.</summary>
    public void InvalidateClientSnapshotAck()
    {
        ClientLastReceivedSnapshotTick = 0;
        ClientSnapshotAckMask = default;
    }

    public readonly bool HasClientReceivedSnapshot(uint snapshotTick)
    {
        var age = unchecked((int)(ClientLastReceivedSnapshotTick - snapshotTick));
        return age is >= 0 and < SnapshotWindow && ClientSnapshotAckMask[age];
    }

    public readonly int GetClientSnapshotAckCount() => BitOperations.PopCount(ClientSnapshotAckMask.Data);

    public void ResetCurrentServerInputAck() => ServerInputAckMask = default;

    /// <summary>On a server: notes that an input has come, seen from the tick of the next snapshot.</summary>
    public void UpdateServerInputAck(uint currentSnapshotTick, uint receivedInputTick)
    {
        var ahead = unchecked((int)(receivedInputTick - currentSnapshotTick));
        if (ahead is >= 0 and < InputWindow)
        {
            ServerInputAckMask[ahead] = true;
        }
    }

    /// <summary>On a server: keeps what an earlier mask, seen from the last snapshot, says of ticks yet to come.</summary>
    public void ApplyPreviousServerInputMask(HcNetBitFlags16 prevInputMask, uint currentSnapshotTick)
    {
        for (var bit = 0; bit < InputWindow; bit++)
        {
            var tick = unchecked(ServerLastSentSnapshotTick + (uint)bit);
            if (prevInputMask[bit] && (int)tick >= 1)
            {
                UpdateServerInputAck(currentSnapshotTick, tick);
            }
        }
    }

    /// <summary>
    /// On a server: the newest records of an entity that the client is known to have. None when it has said nothing for too long.
    /// </summary>
    /// <param name="sent">What the client was sent of it.</param>
    /// <param name="currentTick">The tick of the snapshot that is being written.</param>
    internal readonly HcNetBaselines GetBaselineTicksForEntity(in HcNetEntityPriorityUpdateState sent, uint currentTick)
    {
        var baselines = default(HcNetBaselines);
        if (unchecked(currentTick - ClientLastReceivedSnapshotTick) > MaxBaselineAge)
        {
            return baselines;
        }

        for (var bit = 0; bit < SnapshotWindow && baselines.Count < HcNetBaselines.Most; bit++)
        {
            var tick = unchecked(ClientLastReceivedSnapshotTick - (uint)bit);
            if (ClientSnapshotAckMask[bit] && sent.WasSentAt(tick))
            {
                baselines.Add((int)(currentTick - tick));
            }
        }

        return baselines;
    }

    public override readonly string ToString() => string.Join(
        '\n',
        $"LastReceivedRemoteTime: {LastReceivedRemoteTime},",
        $"LastReceiveTimeStamp: {LastReceiveTimestamp},",
        $"EstimatedRtt: {EstimatedRtt},",
        $"DeviationRtt: {DeviationRtt},",
        $"ClientLastReceivedSnapshotTick: {ClientLastReceivedSnapshotTick},",
        $"ClientSnapshotAckMask: {ClientSnapshotAckMask},",
        $"ServerLastSentSnapshotTick: {ServerLastSentSnapshotTick},",
        $"ServerInputAckMask: {ServerInputAckMask}");
}
