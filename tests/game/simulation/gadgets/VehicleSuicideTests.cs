using Zell.Clankers.Input;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Tests.Simulation;

public class VehicleSuicideTests : SpawnFixture
{
    [Theory]
    [InlineData(2, 77)]
    [InlineData(9, 0)]
    public void APlayerCanGiveUpAVehicleToSomebodysCredit(int killer, long credited)
    {
        Start(vehicleTypes: 1);
        Session.QueueWorldModifier((_, context) => context.RequestSystem<VehicleSuicideSystem>());
        var player = AddPlayer();
        AddPlayer(uniqueId: 77);
        RunFrame();
        Entities.Add(VehicleOf(player), new HealthComponent { MaxHealth = 100, DamageAccumulated = 30, DamagePendingToApply = 5 });
        Entities.Add(Session.GetPlayerEntity(player), new PlayerInputComponent
        {
            input = new PlayerInput { Command = new PlayerCommand(PlayerCommandId.VehicleSuicide, killer) },
        });
        RunFrame();

        var health = Entities.Read<HealthComponent>(VehicleOf(player));
        Assert.Equal((30, 100, credited), (health.DamageAccumulated, health.DamagePendingToApply, health.DamageSourcePlayerUniqueId));
    }
}
