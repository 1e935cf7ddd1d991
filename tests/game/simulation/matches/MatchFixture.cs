using System.Numerics;
using Zell.Clankers.Input;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>A match in which everybody drives the same vehicle. Steps last a quarter of a second.</summary>
public abstract class MatchFixture() : SessionFixture(SimulationSystemOrder.All)
{
    protected GamemodeComponent Gamemode => Entities.Singleton<GamemodeComponent>();

    protected SimulationSessionState Rules => Session.GetSessionState<SimulationSessionState>()!;

    protected static T Load<T>(string key) where T : class => Runtime.Current.Content.Load<T>(key).Now();

    protected void Start<TMode>(TMode mode) where TMode : class, IHcSessionState
    {
        var vehicle = Load<HcSerializedPrefab>("templates/vehicles/buggy");
        vehicle.LoadIntoWorld(Session.SimulationWorld);
        Session.AddSessionState(new VehiclePhysicsModifiersTableState(Load<VehiclePhysicsModifiersTable>("data/modifiers/table")));
        Session.AddSessionState(new StunnedStatesTableState(Load<StunnedStateConfigurationCollection>("data/stuns/all")));
        Session.CreateAndAddSessionState<SimulationSessionState>();
        Session.AddSessionState(mode);
        Session.QueueWorldModifier((_, context) =>
            context.GetSystemNoRefCount<VehicleSpawnSystem>()!.RegisterPrefabGuidForVehicleTypeIndex(0, vehicle.PrefabAssetGuid));
    }

    protected IHcPlayer AddPlayer(bool isReady = true)
    {
        var player = Session.CreatePlayer();
        player.AddPlayerState(Session, new PlayerConfigState(new PlayerConfigComponent { uniquePlayerId = 100 + Session.GetPlayerId(player) }));
        SetInput(player, new PlayerInput { IsReady = isReady });
        return player;
    }

    protected void SetInput(IHcPlayer player, PlayerInput input) =>
        Entities.Add(Session.GetPlayerEntity(player), new PlayerInputComponent { input = input });

    protected Entity VehicleOf(IHcPlayer player) => Rules.GetVehicleEntityForPlayerId(Session.GetPlayerId(player));

    protected Team TeamOf(IHcPlayer player) => Rules.GetTeamForPlayerId(Session.GetPlayerId(player));

    protected void AddSpawnPoint(Team team, float x)
    {
        var point = Entities.Create();
        Entities.Add<VehicleSpawnPointComponent>(point);
        Entities.Add(point, new TeamComponent { Value = team });
        Entities.Add(point, new Translation { Value = new Vector3(x, 0, 0) });
        Entities.Add(point, new Rotation { Value = Quaternion.Identity });
    }

    protected Entity AddDropZone(Team team, int score = 0)
    {
        var zone = Entities.Create();
        Entities.Add<CoinDropZoneEntity>(zone);
        Entities.Add(zone, new TeamComponent { Value = team });
        Entities.Add(zone, new ScoreComponent { Value = score });
        return zone;
    }
}
