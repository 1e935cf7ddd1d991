using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Matches;
using Zell.Clankers.Services;
using Zell.Clankers.Start;
using static Zell.Clankers.Matches.MultiplayerContext;

namespace Zell.Clankers.Road;

/// <summary>Finds a match with others. Where no backend brings players together, bots take the seats.</summary>
public sealed class PreGameMatchState : CKStateLogicBehaviour
{
    private const int BotsWithoutOthers = 5;

    [Inject]
    public IdentityManager? IdentityManager { get; private set; }

    [Inject]
    public LevelManager? LevelManager { get; private set; }

    [Inject]
    public MultiplayerContext? MultiplayerContext { get; private set; }

    [Inject]
    public BasicGameStateNotifier? BasicGameStateNotifier { get; private set; }

    protected override void OnStateEnter(int inPortIndex)
    {
        BasicGameStateNotifier!.ChangeGameState(BasicGameStateNotifier.GameStates.MatchMakingMenu);
        if (IdentityManager!.GetSignInSource() == 0)
        {
            MultiplayerContext!.DesiredConnectionMode = ConnectionMode.SinglePlayer;
            LevelManager!.NumOfSingleplayerBots = BotsWithoutOthers;
            StateSendSignal("Play");
        }
    }
}
