using System.Net;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Start;
using Zell.Engine.Diagnostics;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Road;

/// <summary>Says where a server listens and for whom it plays, and goes on to its match.</summary>
public sealed class ServerState : CKStateLogic
{
    [Inject]
    public MultiplayerContext? MultiplayerContext { get; private set; }

    [Inject]
    public VehicleManager? VehicleManager { get; private set; }

    [Inject]
    public BasicGameStateNotifier? BasicGameStateNotifier { get; private set; }

    [Inject]
    public ServerInfo? ServerInfo { get; private set; }

    [Inject]
    public ServerProcess? ServerProcess { get; private set; }

    protected override void OnStateEnter(int inPortIndex)
    {
        MultiplayerContext!.DesiredServerEndPoint = new IPEndPoint(IPAddress.Any, ServerInfo!.ServerPort);
        if (Bootstrapper.Instance?.GetInitializer<ServerFileInitializer>()?.File is { } file)
        {
            ServerProcess!.PlaysOneMatch = true;
            MultiplayerContext.DesiredConnectionMode = ConnectionMode.MultiplayServer;
            MultiplayerContext.AuthenticatedMatchId = file.MatchId;
            MultiplayerContext.DedicatedServerConfiguration = DedicatedServerConfiguration.Of(file, VehicleManager!);
        }
        else
        {
            MultiplayerContext.DesiredConnectionMode = ConnectionMode.Server;
        }

        BasicGameStateNotifier!.ChangeGameState(BasicGameStateNotifier.GameStates.Server);
        EngineLog.Info("Exiting ServerState");
        StateSendSignal("PlayLevel");
    }
}
