using System.Net;
using Zell.Engine.Transport;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Matches;

/// <summary>
/// Calls a server that has fallen silent until it answers, or is given up. Each call comes from another port: at the last one the server
/// still expects the old secret.
/// </summary>
internal sealed class LostLine(HcNetDriverSystem wire, IHcNetDriverConfiguration configuration, IPEndPoint endPoint)
{
    /// <summary>For how long a player tries to come back, and a server waits for him.</summary>
    internal const float SecondsToReturn = 30;

    private const float SecondsBetweenCalls = 1;

    private Connection call;
    private float secondsLeft = SecondsToReturn;
    private float secondsUntilCall;

    /// <summary>Whether the server answers again.</summary>
    internal bool IsBack { get; private set; }

    /// <summary>Whether there is nothing to come back to.</summary>
    internal bool IsGivenUp { get; private set; }

    internal void Update(float deltaTime)
    {
        secondsLeft -= deltaTime;
        secondsUntilCall -= deltaTime;
        IsBack |= wire.Driver!.StateOf(call) == ConnectionState.Connected;
        if (IsBack)
        {
            return;
        }

        // Somebody else's match may have begun there.
        var isRefused = wire.Driver.Pop(call, out var loss) == TransportEvent.Disconnect
            && (Loss)loss[0] is Loss.NotInvited or Loss.OtherVersion;
        IsGivenUp = isRefused || secondsLeft <= 0;
        if (!IsGivenUp && secondsUntilCall <= 0 && wire.Driver.StateOf(call) == ConnectionState.Disconnected)
        {
            secondsUntilCall = SecondsBetweenCalls;
            call = wire.Connect(configuration, endPoint);
        }
    }
}
