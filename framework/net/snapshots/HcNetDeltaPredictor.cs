namespace Zell.Halcyon.Net;

/// <summary>
/// Guesses what a number will be at a tick from what it was at three earlier ones. Server and client must come to the same
/// bits, so everything is whole numbers that wrap around, with fractions in sixteenths.
/// </summary>
public readonly struct HcNetDeltaPredictor
{
    private readonly int predictFrac;
    private readonly int applyFrac;

    /// <param name="tick">The tick to guess for.</param>
    /// <param name="baseline0">The newest of the earlier ticks.</param>
    /// <param name="baseline1">The one before.</param>
    /// <param name="baseline2">The oldest.</param>
    public HcNetDeltaPredictor(uint tick, uint baseline0, uint baseline1, uint baseline2)
    {
        predictFrac = Ratio(baseline0 - baseline1, baseline1 - baseline2);
        applyFrac = Ratio(tick - baseline0, baseline0 - baseline1);
    }

    /// <summary>
    /// Goes on with the latest change if the change before it explains it better than standing still would; else the number
    /// stays as it is.
    /// </summary>
    public int PredictInt(int baseline0, int baseline1, int baseline2)
    {
        unchecked
        {
            var delta = baseline0 - baseline1;
            var error = delta - (predictFrac * (baseline1 - baseline2) / 16);
            return Magnitude(error) < Magnitude(delta) ? baseline0 + (applyFrac * delta / 16) : baseline0;
        }
    }

    private static int Ratio(uint span, uint per) => per == 0 ? 0 : unchecked((int)((long)((int)span << 4) / (int)per));

    private static uint Magnitude(int value) => unchecked((uint)(value < 0 ? -value : value));
}
