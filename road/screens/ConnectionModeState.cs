/*
 * Picks the way out of the start-up by the options of the program: a server, the menus, or
 * straight into a match. On the way it fills MultiplayerContext and MatchSetup for the match that
 * follows. Options or content that can't be used end the program with code 1.
 */
using Orvane.Injection;
using Zell.Clankers.Matches;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Road;

/// <summary>Sends servers, players, and those who want to go straight into a match their ways.</summary>
public sealed class ConnectionModeState : CKStateLogic
{
    private const string FirstServerLevel = "coin-haul";

    [Inject]
    public MultiplayerContext? MultiplayerContext { get; private set; }

    [Inject]
    public ServerInfo? ServerInfo { get; private set; }

    [Inject]
    public GameOptions? Options { get; private set; }

    [Inject]
    public MatchSetup? Setup { get; private set; }

    protected override void OnStateEnter(int inPortIndex)
    {
        try
        {
            StateSendSignal(EvaluateConnectionMode());
        }
        catch (Exception exception) when (exception is ContentException or OptionException)
        {
            EngineLog.Error(exception.Message);
            Runtime.Current.End(1);
        }
    }

    private string EvaluateConnectionMode()
    {
        // Asked first, so a server gets its fixed first level even if the options also lead past
        // the menus.
        if (ServerInfo!.StartServer)
        {
            MultiplayerContext!.DesiredConnectionMode = ServerInfo.DisableMultiplay ? ConnectionMode.Server : ConnectionMode.MultiplayServer;
            Options!.ChooseMatch(Setup!, FirstServerLevel);
            return "Server";
        }

        if (!Options!.IsPastMenus)
        {
            return "Meta";
        }

        Options.ChooseMatch(Setup!);
        // Without an address to connect to, the connection mode stays as it was.
        if (Options.Connect is not null)
        {
            MultiplayerContext!.DesiredConnectionMode = ConnectionMode.Client;
            MultiplayerContext.DesiredClientEndPoint = Options.FindServer();
        }

        return "Match";
    }
}
