using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Halcyon.Net;

/// <summary>
/// Where a client stands between the past that it knows from the server and the future that it computes ahead. Lies on the
/// entity that carries <see cref="HcTime"/>.
/// </summary>
public struct HcNetClientTime : IComponent
{
    public const int MaxTicksAheadOfServerAllowed = 12;

    private const float MinTimeScale = 0.5f;

    /// <summary>The newest tick that the client knows from the server.</summary>
    public uint lastValidatedTick;

    /// <summary>The tick that is computed next.</summary>
    public uint currentPredictionTick;

    /// <summary>The last tick that the next step computes: the one whose input the client sends.</summary>
    public uint targetPredictionTick;

    /// <summary>The last tick that has ever been computed.</summary>
    internal uint furthestPredictedTick;

    /// <summary>How far ahead the client must be, so that its inputs arrive in time.</summary>
    public uint requiredPredictionTicksAheadOfServer;

    public readonly uint GetPredictedTicksAheadOfServer() => Ahead(currentPredictionTick, lastValidatedTick);

    public readonly uint GetPredictedTicksOverRequiredAmount() =>
        Ahead(GetPredictedTicksAheadOfServer(), requiredPredictionTicksAheadOfServer);

    /// <summary>How many of its latest inputs the client sends with each message, for those that got lost.</summary>
    public readonly uint GetInputSpamWindowSize() => Math.Max(GetPredictedTicksAheadOfServer(), requiredPredictionTicksAheadOfServer);

    /// <summary>
    /// Whether the tick is computed for the first time, and as the last one. A client that is as far ahead as it may be stays at its last
    /// tick, and what was created there must not be created again.
    /// </summary>
    internal readonly bool IsNewTick => currentPredictionTick == targetPredictionTick && currentPredictionTick > furthestPredictedTick;

    /// <summary>Begins to compute anew from a tick that the server has sent.</summary>
    /// <param name="validatedTick">The tick.</param>
    /// <param name="requiredTicksAhead">How far ahead the client must be of it.</param>
    internal void GoBackTo(uint validatedTick, uint requiredTicksAhead)
    {
        lastValidatedTick = currentPredictionTick = validatedTick;
        requiredPredictionTicksAheadOfServer = requiredTicksAhead;
        targetPredictionTick = Math.Max(targetPredictionTick, validatedTick + requiredTicksAhead);
    }

    /// <summary>
    /// The speed of the client's clock: full, or a little slower with every frame in which the client is too far ahead.
    /// </summary>
    public readonly float GetClientTimeScale(in HcTime time, float frameDeltaTime, float timeDilationFactor)
    {
        var surplus = (int)Ahead(targetPredictionTick, lastValidatedTick) - (int)(requiredPredictionTicksAheadOfServer + 2);
        if (surplus <= 0)
        {
            return 1;
        }

        var slower = time.timeScale - (frameDeltaTime / time.timeScale * timeDilationFactor);
        return slower > MinTimeScale ? slower : MinTimeScale;
    }

    private static uint Ahead(uint tick, uint other) => (uint)Math.Max(0, unchecked((int)(tick - other)));
}
