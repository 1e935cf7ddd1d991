namespace Zell.Halcyon.Net;

/// <summary>
/// Finds how many ticks a client must be ahead of the server. It begins with what the line's round trip asks for. Then the lead
/// grows quickly while inputs come too late, and shrinks slowly while they don't.
/// </summary>
public struct HcNetTicksAhead
{
    private const float GrowthPerSec = 1;
    private const float ShrinkagePerSec = 0.25f;

    // Whoever has just loaded a level reads his first messages late, and measures too long a round trip.
    private const float BeginningSec = 1;

    private bool tooLate;
    private float learned;
    private float atFirst;
    private float secondsMeasured;

    /// <summary>The lead before it is rounded.</summary>
    public readonly float Factor => MathF.Max(learned, atFirst);

    /// <summary>How many inputs beyond the next two may be missing before the client counts as late.</summary>
    public float LossFactor { get; set; }

    /// <summary>How many inputs the server has had to do without.</summary>
    public int TotalInputsMissed { get; private set; }

    /// <summary>Learns from a snapshot which of the client's inputs the server had by then.</summary>
    /// <param name="mask">Flag k: the input for k ticks after the snapshot.</param>
    /// <param name="tick">The snapshot's tick.</param>
    /// <param name="previousTick">The tick of the snapshot before; 0 for the first, which says nothing yet.</param>
    public void ReadInputAck(HcNetBitFlags16 mask, uint tick, uint previousTick)
    {
        if (previousTick == 0)
        {
            return;
        }

        for (var bit = 0; bit < HcNetBitFlags16.BitCount && tick - bit > previousTick; bit++)
        {
            TotalInputsMissed += mask[bit] ? 0 : 1;
        }

        var firstMissing = ushort.TrailingZeroCount((ushort)~mask.Data);
        tooLate = firstMissing < HcNetBitFlags16.BitCount && firstMissing <= MathF.Ceiling(LossFactor) + 1;
    }

    /// <summary>Lets the lead grow or shrink for a frame.</summary>
    /// <param name="deltaTime">The frame's seconds.</param>
    /// <param name="roundTripTicks">How long the line's round trip takes; 0 while nobody knows.</param>
    public void Update(float deltaTime, float roundTripTicks)
    {
        learned = tooLate
            ? MathF.Min(learned + (GrowthPerSec * deltaTime), HcNetClientTime.MaxTicksAheadOfServerAllowed)
            : MathF.Max(learned - (ShrinkagePerSec * deltaTime), 1);
        if (secondsMeasured < BeginningSec && roundTripTicks > 0)
        {
            secondsMeasured += deltaTime;
            atFirst = MathF.Min(roundTripTicks + 1, HcNetClientTime.MaxTicksAheadOfServerAllowed);
        }
        else
        {
            (learned, atFirst) = (Factor, 0);
        }
    }

    /// <summary>The lead in whole ticks.</summary>
    /// <param name="minimum">At least so many, whatever else.</param>
    public readonly uint GetRequired(int minimum) =>
        Math.Max(Math.Min((uint)MathF.Ceiling(Factor), HcNetClientTime.MaxTicksAheadOfServerAllowed), (uint)Math.Max(minimum, 1));
}
