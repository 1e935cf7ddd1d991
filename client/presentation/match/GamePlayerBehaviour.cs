using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Debugging;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Turns what the player in front of the screen does into the input of each tick. Commands go with it, one a tick.</summary>
public sealed class GamePlayerBehaviour
    : HcEntitySceneObjectProviderBehaviour, IHcPlayerInputSampler<PlayerInputComponent>, IPlayerCommandQueue
{
    public AbstractControlSchemeManagerBehaviour controlSchemeManager = null!;

    /// <summary>The controls on the screen, which are shown while the match is played.</summary>
    public SceneObject? inputWidgetsCanvas;

    private readonly Queue<PlayerCommand> playerCommandQueue = [];
    private GamePlayerState? playerState;
    private GameObserverState? observerState;
    private GamemodeSimulationState? gamemode;
    private IHcSession? session;

    public override IHcSession? HalcyonSession => session;

    /// <summary>What the player's observer looks at.</summary>
    public override HcEntitySceneObject TargetEntity => observerState?.ObserverBehaviourInstance?.TargetEntity ?? default;

    public void Init(IHcSession halcyonSession, GamePlayerState state, GameObserverState? observer)
    {
        (session, playerState, observerState) = (halcyonSession, state, observer);
        DebugMembers.Current.Add(this);
        gamemode = session.GetSessionState<GamemodeSimulationState>();
        if (gamemode is not null)
        {
            gamemode.GamemodeStateChanged += ShowInputWidgets;
            ShowInputWidgets(gamemode.CurrentGamemodeState);
        }
    }

    public PlayerInputComponent SampleInput()
    {
        if (observerState is null)
        {
            return default;
        }

        var input = controlSchemeManager.CurrentControlScheme.SampleInput(this);
        input.IsReady = playerState!.IsReadyToPlay;
        return new PlayerInputComponent { input = input };
    }

    public PlayerCommand GetNextPlayerCommand() => playerCommandQueue.TryDequeue(out var command) ? command : default;

    public void RequestVehicleChange(int vehicleTypeIndex) => Request(PlayerCommandId.ChangeVehicle, vehicleTypeIndex);

    [CMDCommand("Takes another vehicle, such as Scout 0")]
    public void RequestVehicleAndLevelChange(string vehicleType, int vehicleLevel)
    {
        var provider = session?.GetSessionState<VehicleSimulationPrefabsLoaderState>()?.VehicleIndexProvider;
        if (provider?.GetVehicleIndex(vehicleType, vehicleLevel) is >= 0 and var index)
        {
            RequestVehicleChange(index);
        }
        else
        {
            EngineLog.Warning("Warning: Vehicle not found or invalid level");
        }
    }

    /// <summary>Tells the server to hold the vehicle or to let it go. The present rules take no notice.</summary>
    public void RequestVehicleFreeze(bool enabled) => Request(PlayerCommandId.VehicleFreeze, enabled ? 1 : 0);

    /// <param name="killerPlayerId">Who gets the credit.</param>
    [CMDCommand("Wrecks the vehicle; the number of a player gives him the credit")]
    public void RequestVehicleSuicide(int killerPlayerId) => Request(PlayerCommandId.VehicleSuicide, killerPlayerId);

    protected override void OnDestroy()
    {
        DebugMembers.Current.Remove(this);
        if (gamemode is not null)
        {
            gamemode.GamemodeStateChanged -= ShowInputWidgets;
        }
    }

    private void Request(PlayerCommandId id, int argument) => playerCommandQueue.Enqueue(new PlayerCommand(id, argument));

    private void ShowInputWidgets(GamemodeState state) => inputWidgetsCanvas?.SetActive(state == GamemodeState.Playing);
}
