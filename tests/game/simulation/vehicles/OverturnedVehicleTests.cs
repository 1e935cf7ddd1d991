using System.Numerics;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Rotation = Zell.Engine.Physics.Rotation;

namespace Zell.Clankers.Tests.Simulation;

public sealed class OverturnedVehicleTests : DrivingFixture
{
    public static TheoryData<string> Vehicles
    {
        get
        {
            using var runtime = new Runtime();
            return [.. new MatchSetup().Vehicles.Vehicles.Select(vehicle => vehicle.Name)];
        }
    }

    /// <summary>Without its driver's help.</summary>
    [Theory, MemberData(nameof(Vehicles))]
    public void AVehicleOnItsBackRollsOverAndStandsAgain(string name)
    {
        var vehicle = AddVehicle(name);
        Entities.Write<Translation>(vehicle).Value = new Vector3(0, 3, 0);
        Entities.Write<Rotation>(vehicle).Value = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI - 0.1f);
        Run(4);

        Assert.True(Entities.Read<Rotation>(vehicle).Value.Up().Y > 0.95f);
        Assert.True(StatusOf(vehicle).IsOnGround);
    }
}
