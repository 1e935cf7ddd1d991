using System.Collections;

namespace Zell.Clankers.Matchmaking;

/// <summary>Something that is asked of the matchmaker and takes some frames.</summary>
public abstract class MatchmakingRequest
{
    public enum RequestState
    {
        Unknown = 0,
        NotStarted = 1,
        Creating = 2,
        Polling = 3,
        Canceling = 4,
        Canceled = 5,
        TimedOut = 6,
        AssignmentReceived = 7,
        ErrorRequest = 8,
        ErrorAssignment = 9,
        Disposed = 10,
    }

    /// <summary>Sends it. The steps that are returned go on until it is done; nobody needs to run them.</summary>
    public abstract IEnumerator SendRequest();

    /// <summary>Once a frame.</summary>
    public abstract void Update();
}
