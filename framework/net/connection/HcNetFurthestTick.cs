namespace Zell.Halcyon.Net;

/// <summary>
/// Tells how far a server can have come. Whatever a message claims, it can't be further on than the time that has passed. Else one
/// wrong tick would make all that follow look old.
/// </summary>
internal struct HcNetFurthestTick
{
    /// <summary>What clocks that run a little apart and messages that were held up may add.</summary>
    private const int MaxTicksFromTheFuture = 60;

    /// <summary>
    /// How much of the time a new tick leaves. After a pause old messages come first, and those behind them are still seconds ahead.
    /// </summary>
    private const float Remainder = 0.9f;

    private float ticksPassed;

    internal void Pass(float ticks) => ticksPassed += ticks;

    internal readonly bool CanBe(uint tick, uint latestTick) => tick <= latestTick + (2 * ticksPassed) + MaxTicksFromTheFuture;

    internal void NoteNewTick() => ticksPassed *= Remainder;
}
