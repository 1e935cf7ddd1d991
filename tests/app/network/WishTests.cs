/*
 * Plays whole games between a server and joined players to see what the commands for changing and
 * giving up a vehicle do. A test puts a command in next, Drive hands it to the game with the
 * player's next input, and the test then runs frames and reads the vehicle's components at the
 * server. VehicleOf has to be asked again after a respawn, since the player may have another
 * entity by then.
 */
using Zell.Clankers.Input;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerServerSessionState;

namespace Zell.Clankers.Tests.App;

/// <summary>What a server gives to players who ask for another vehicle.</summary>
public sealed class WishTests : NetworkedGame
{
    private const int Buggy = 3;
    private const int Racer = 36;
    private const int BestRacer = 43;
    private const int Scout = 44;

    private static readonly Hash128 Token = new(1, 2, 3, 4);

    /// <summary>
    /// Sent with the next input that Drive builds; the default value stands for no command.
    /// </summary>
    private PlayerCommand next;

    private SimulationSessionState Rules => Server.GetSessionState<SimulationSessionState>()!;

    /// <summary>The players' own vehicles, each at one level, where the server knows them.</summary>
    [Theory]
    [InlineData(false, BestRacer, BestRacer)]
    [InlineData(false, 1000, Buggy - 3)]
    [InlineData(true, BestRacer, Racer)]
    [InlineData(true, Scout, Buggy)]
    [InlineData(true, Buggy, Buggy)]
    public void AWishDecidesWhatComesBackAfterALossAndNothingElse(bool isListed, int wish, int given)
    {
        var pat = new AuthenticatedPlayerData { Name = "Pat", Token = Token, VehicleTypes = [Buggy, Racer] };
        StartServer("course", new Configuration { PlayerAuthentications = isListed ? [pat] : [] });
        Server.QueueWorldModifier((_, context) => context.GetSystemNoRefCount<RespawnTimerSystem>()!.RespawnDuration = 1);
        var player = Join("Pat", "Buggy", Drive, Token);
        RunUntil(() => player.Plays);
        var vehicle = VehicleOf(player);
        var first = TypeOf(vehicle);
        // This damage is a marker: if the wish replaced or repaired the vehicle at once, the 15
        // would be gone.
        Server.EntityManager.Write<HealthComponent>(vehicle).DamageAccumulated = 15;

        RunFrames(60);
        next = new PlayerCommand(PlayerCommandId.ChangeVehicle, wish);
        RunFrames(90);
        Assert.Equal((vehicle, 15), (VehicleOf(player), Server.EntityManager.Read<HealthComponent>(vehicle).DamageAccumulated));

        Server.EntityManager.Write<HealthComponent>(vehicle).DamagePendingToApply = 1000;
        RunFrames(30);
        // The wreck keeps its entity and type until the respawn, so the wish must not show yet.
        Assert.Equal((vehicle, first), (VehicleOf(player), TypeOf(vehicle)));
        RunUntil(() => Server.EntityManager.Read<HealthComponent>(VehicleOf(player)).Health > 0);
        RunFrames(30);
        // Server and client are both asked, as the new type must also have reached the player.
        Assert.Equal((given, given), (TypeOf(VehicleOf(player)), player.Entities.Read<VehicleTypeIdentifier>(player.Vehicle).Value));
        Assert.Empty(Log);
    }

    [Fact]
    public void NobodyGetsTheCreditForAVehicleThatItsPlayerGivesUp()
    {
        StartServer("course");
        var kim = Join("Kim", "Scout");
        RunUntil(() => kim.Plays);
        var pat = Join("Pat", "Racer", Drive);
        RunUntil(() => pat.Plays);
        RunFrames(60);
        // Kim's id travels as the command's argument, yet the damage source must stay 0.
        next = new PlayerCommand(PlayerCommandId.VehicleSuicide, kim.Id);
        RunUntil(() => Server.EntityManager.Read<HealthComponent>(VehicleOf(pat)).Health <= 0);

        Assert.Equal(0, Server.EntityManager.Read<HealthComponent>(VehicleOf(pat)).DamageSourcePlayerUniqueId);
    }

    private PlayerInput Drive()
    {
        // Clearing next after reading it sends a command once; otherwise each later input would
        // repeat it.
        var input = new PlayerInput { IsReady = true, Command = next };
        next = default;
        return input;
    }

    private Entity VehicleOf(Player player) => Rules.GetVehicleEntityForPlayerId(player.Id);

    private int TypeOf(Entity vehicle) => Server.EntityManager.Read<VehicleTypeIdentifier>(vehicle).Value;
}
