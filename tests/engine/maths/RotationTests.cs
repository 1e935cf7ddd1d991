using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Maths;

public class RotationTests
{
    public static TheoryData<Vector3, Vector3, Vector3> Turns => new()
    {
        { new(90, 0, 0), -Vector3.UnitY, -Vector3.UnitZ },
        { new(0, 90, 0), Vector3.UnitZ, Vector3.UnitX },
        { new(0, 0, 90), Vector3.UnitX, Vector3.UnitY },
        { new(0, 90, 90), Vector3.UnitX, Vector3.UnitY },
        { new(90, 90, 0), Vector3.UnitY, Vector3.UnitX },
        { new(90, 0, 90), Vector3.UnitX, Vector3.UnitZ },
    };

    [Theory]
    [MemberData(nameof(Turns))]
    public void EulerAnglesTurnAboutZThenXThenY(Vector3 degrees, Vector3 vector, Vector3 expected) =>
        Near(expected, Vector3.Transform(vector, Rotation.FromEuler(degrees)));

    [Fact]
    public void EulerAnglesComeBack()
    {
        Near(new Vector3(350, 120, 30), Rotation.ToEuler(Rotation.FromEuler(-10, 120, 30)), 1e-3f);
        Near(new Vector3(0, 359, 181), Rotation.ToEuler(Rotation.FromEuler(0, -1, 181)), 1e-3f);
        var steep = Rotation.FromEuler(90, 40, 15);
        Assert.True(Rotation.Angle(steep, Rotation.FromEuler(Rotation.ToEuler(steep))) < 0.1f);
    }

    [Fact]
    public void LookingAlongADirectionKeepsUpright()
    {
        foreach (var forward in Directions())
        {
            var rotation = Rotation.LookRotation(forward * 3, Vector3.UnitY);
            Near(forward, Vector3.Transform(Vector3.UnitZ, rotation));
            Assert.Equal(0, Vector3.Transform(Vector3.UnitX, rotation).Y, 1e-5f);
            Assert.True(Vector3.Transform(Vector3.UnitY, rotation).Y > 0);
        }
    }

    [Fact]
    public void LookingNowhereTurnsNothing()
    {
        Assert.Equal(Quaternion.Identity, Rotation.LookRotation(Vector3.Zero));
        Assert.Equal(Quaternion.Identity, Rotation.LookRotationSafe(Vector3.Zero, Vector3.UnitY));
        Assert.Equal(Quaternion.Identity, Rotation.LookRotationSafe(Vector3.UnitY * 5, Vector3.UnitY));
        Near(Vector3.UnitY, Vector3.Transform(Vector3.UnitZ, Rotation.LookRotation(Vector3.UnitY)));
    }

    [Fact]
    public void FromToTakesOneDirectionToTheOther()
    {
        foreach (var from in Directions())
        {
            foreach (var to in Directions().Append(-from))
            {
                Near(to, Vector3.Transform(from, Rotation.FromTo(from * 2, to)));
            }
        }
    }

    [Fact]
    public void TurningGoesTheShorterWayAndStopsAtTheGoal()
    {
        var (from, to) = (Rotation.FromEuler(0, 10, 0), Rotation.FromEuler(0, 50, 0));
        Assert.Equal(40, Rotation.Angle(from, to), 1e-3f);
        Assert.Equal(0, Rotation.Angle(from, -from), 1e-3f);
        Assert.Equal(15, Rotation.Angle(from, Rotation.RotateTowards(from, -to, 15)), 1e-3f);
        Assert.Equal(to, Rotation.RotateTowards(from, to, 41));
        Assert.Equal(0, Rotation.Angle(Rotation.FromEuler(0, 20, 0), Rotation.Between(from, -to, 0.25f)), 1e-3f);
        Assert.Equal(0, Rotation.Angle(to, Quaternion.Between(from, to, float.NaN)), 1e-3f);
    }

    private static IEnumerable<Vector3> Directions() =>
        from x in new[] { -1f, 0, 2 } from y in new[] { -1f, 0, 1 } from z in new[] { -2f, 0, 1 }
        where x != 0 || z != 0
        select Vector3.Normalize(new Vector3(x, y, z));

    private static void Near(Vector3 expected, Vector3 actual, float tolerance = 1e-5f) =>
        Assert.True(Vector3.Distance(expected, actual) < tolerance, $"{expected} is not {actual}");
}
