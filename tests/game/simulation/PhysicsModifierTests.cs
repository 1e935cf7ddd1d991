using Zell.Clankers.Simulation;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Simulation;

public class PhysicsModifierTests
{
    [Theory]
    [InlineData("", 371857150)]
    [InlineData("abc", 1099313834)]
    public void EveryMachineGivesAnAssetTheSameId(string guid, int id) => Assert.Equal(id, Collection(guid).GetId());

    [Fact]
    public void AVehicleFindsItsCollectionOrElseTheFirst()
    {
        var (mud, ice) = (Collection("mud", Modifier(3, maxSpeed: 0.5f)), Collection("ice", Modifier(4, maxSpeed: 2)));
        using var world = new World("modifiers");
        var system = world.GetOrCreate<PhysicsModifiersTableSystem>();
        Assert.Throws<InvalidOperationException>(() => system.PhysicsModifiersTable);

        system.BuildTable(new VehiclePhysicsModifiersTable { objectsList = [mud, ice, Collection("ice")] });

        var table = system.PhysicsModifiersTable;
        Assert.Equal(1u << 4, Assert.Single(table[ice.ToComponentData()].MaskIds));
        Assert.Same(table[mud.GetId()], table[PhysicsModifiersTable.NullModifierId]);
        Assert.Same(table[mud.GetId()], table[12345]);
        Assert.Equal((1u, 1u << 31, 2u), (VehiclePhysicsModifiersTable.GetIdMask(0), VehiclePhysicsModifiersTable.GetIdMask(31), VehiclePhysicsModifiersTable.GetIdMask(33)));
    }

    [Fact]
    public void AVehicleWhoseModifiersAreMissingIsReportedOnce()
    {
        var mud = Collection("mud");
        using var world = new World("modifiers");
        foreach (var collection in new[] { mud, Collection("ice") })
        {
            var template = world.Entities.Create();
            world.Entities.Add<Template>(template);
            world.Entities.Add<VehicleEntity>(template);
            world.Entities.Add(template, new VehicleMechanicsData { ModifiersId = new() { Id = collection.ToComponentData() } });
        }

        var system = world.GetOrCreate<PhysicsModifiersTableSystem>();
        system.BuildTable(new VehiclePhysicsModifiersTable { objectsList = [mud] });
        var warnings = new List<LogEntry>();
        EngineLog.WrittenOnThisThread += warnings.Add;
        system.Update();
        system.Update();
        EngineLog.WrittenOnThisThread -= warnings.Add;

        Assert.Equal(LogLevel.Warning, Assert.Single(warnings).Level);
    }

    [Fact]
    public void ModifiersInForceAddUp()
    {
        var table = new VehiclePhysicsModifiersTable
        {
            objectsList = [Collection("a", Modifier(3, 0.5f, 0.25f), Modifier(5, 3), Modifier(3, 0.5f, 0.5f))],
        };
        var list = table.ConvertToPhysicsModifiersDataMatrix().Values[0];

        Assert.Equal(new PhysicsModifiersData(), PhysicsModifiersLogic.GetModifiersCombined(list, 0));
        Assert.Equal(new PhysicsModifiersData { MaxSpeedMultiplier = 3 }, PhysicsModifiersLogic.GetModifiersCombined(list, 1 << 5));
        Assert.Equal(
            new PhysicsModifiersData { MaxSpeedMultiplier = 0.25f, DragAdd = 0.75f },
            PhysicsModifiersLogic.GetModifiersCombined(list, (1 << 3) | (1 << 6)));
    }

    [Fact]
    public void AListHasNothingBeyondItsEnds()
    {
        var list = Collection("a", Modifier(1), Modifier(2));

        Assert.Equal((2, VehiclePhysicsModifiersId.PhysicsModifiersId2), (list.Length, list[1]!.ModifierId));
        Assert.Null(list[2]);
        Assert.Null(list[-1]);
    }

    private static VehiclePhysicsModifiersCollection Collection(string guid, params VehiclePhysicsModifiers[] modifiers)
    {
        var collection = new VehiclePhysicsModifiersCollection { objectsList = [.. modifiers] };
        collection.FinishLoading(guid, guid);
        return collection;
    }

    private static VehiclePhysicsModifiers Modifier(int id, float maxSpeed = 1, float drag = 0) => new()
    {
        modifierId = (VehiclePhysicsModifiersId)id,
        physicsModifiers = new PhysicsModifiersData { MaxSpeedMultiplier = maxSpeed, DragAdd = drag },
    };
}
