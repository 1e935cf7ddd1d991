using System.Collections;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Why a match is left.</summary>
public enum Ending
{
    Over,
    Left,
    Broken,

    /// <summary>The line to the server was lost and is back: the player joins the same match again.</summary>
    Interrupted,
}

/// <summary>What comes after a match: the curtain closes and tells what went wrong; then a screen follows, the next match, or the end.</summary>
public sealed class MatchExit(
    ServerInfo serverInfo,
    GameOptions options,
    MultiplayerContext context,
    ILocalPersistenceManager localPersistenceManager,
    ITransitionView transitionView,
    MatchTracking tracking)
{
    /// <summary>For how long the curtain tells why there is no match.</summary>
    private const float SecondsToRead = 2.5f;

    /// <summary>Whether the match is seen. Closing the curtain a second time would show what is half loaded behind it.</summary>
    public bool IsCurtainOpen { get; set; }

    /// <param name="ending">Why the match is left.</param>
    /// <param name="reason">For the player to read; empty if there is nothing to tell.</param>
    /// <param name="sendSignal">Leaves the state by the port of that name.</param>
    public IEnumerator Leave(Ending ending, string reason, Action<string> sendSignal)
    {
        if (serverInfo.StartServer && ending == Ending.Broken)
        {
            EngineLog.Error(reason);
        }
        else if (ending == Ending.Broken)
        {
            EngineLog.Warning(reason);
        }

        transitionView.SetWayOut(null);
        transitionView.SetMessage(reason);
        if (IsCurtainOpen)
        {
            yield return transitionView.TransitionIn(reason);
        }

        tracking.End();
        var hasLobby = !serverInfo.StartServer && !options.IsPastMenus;
        if (ending == Ending.Interrupted || (ending == Ending.Over && !(hasLobby && context.HasPlayer)))
        {
            sendSignal("Reload");
            yield break;
        }

        if (!hasLobby)
        {
            yield return EndProgram(ending);
            yield break;
        }

        if (reason.Length > 0)
        {
            yield return new WaitSeconds(SecondsToRead);
        }

        sendSignal(localPersistenceManager.GetGameModeSelected() == GamemodeIdentifier.FreeRoam ? "PlaygroundEnd" : "MatchEnd");
    }

    private IEnumerator EndProgram(Ending ending)
    {
        var mustRead = ending == Ending.Broken && !serverInfo.StartServer;
        transitionView.SetWayOut(() => mustRead = false, "OK");
        while (mustRead && !Runtime.Current.Devices.WasAnythingPressed)
        {
            yield return null;
        }

        Runtime.Current.End(ending == Ending.Left ? 0 : 1);
    }
}
