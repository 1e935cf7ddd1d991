namespace Zell.Halcyon.Net;

/// <summary>How urgent it is to send an entity to a client, and when that was last done.</summary>
public struct HcNetEntityPriorityUpdateState
{
    private const float MinimumGrowth = 0.1f;

    /// <summary>How much the client cares about the entity: 1 wholly, 0 not at all.</summary>
    public float relevance;

    /// <summary>The newest snapshot in which the client was sent the entity; 0 for never.</summary>
    public uint lastSentTick;

    /// <summary>Flag k: it was also in that of k ticks before. It reaches back as far as the word of a client on a slow line.</summary>
    public HcNetBitFlags32 sendHistoryMask;

    /// <summary>Grows with the time since the entity was last sent, so that everything gets its turn.</summary>
    public readonly float CalculatePriority(uint currentTick, float minimumUpdateRateSecs, float fixedDeltaTime)
    {
        float ticksSinceSent = unchecked(currentTick - lastSentTick);
        var growth = relevance > MinimumGrowth ? relevance : MinimumGrowth;
        return relevance + (growth * (ticksSinceSent * fixedDeltaTime / minimumUpdateRateSecs));
    }

    /// <summary>Whether the entity was in the snapshot of that tick, as far back as is remembered.</summary>
    public readonly bool WasSentAt(uint tick)
    {
        var age = unchecked(lastSentTick - tick);
        return age < (uint)HcNetBitFlags32.BitCount && sendHistoryMask[(int)age];
    }

    public void RecordSend(uint tick)
    {
        var gap = unchecked(tick - lastSentTick);
        var history = gap < (uint)HcNetBitFlags32.BitCount ? sendHistoryMask.Data << (int)gap : 0;
        sendHistoryMask = new HcNetBitFlags32(history | 1);
        lastSentTick = tick;
    }
}
