using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Simulation;

public class VectorUtilityTests
{
    [Fact]
    public void ABodyKnowsItsOwnDirections()
    {
        var turned = Quaternion.AboutAxis(Vector3.UnitY, 90);

        Assert.True((turned.Forward() - Vector3.UnitX).Magnitude() < 1e-6f);
        Assert.True((turned.Right() + Vector3.UnitZ).Magnitude() < 1e-6f);
        Assert.Equal((float3Ext.up, float3Ext.down), (Quaternion.Identity.Up(), Quaternion.Identity.Down()));
    }

    [Fact]
    public void ZeroVectorsHaveNoDirection()
    {
        var v = new Vector3(3, 4, 5);

        Assert.Equal((v, Vector3.Zero), (v.ProjectOnPlane(Vector3.Zero), v.Project(Vector3.Zero)));
        Assert.Equal(new Vector3(0, 4, 0), v.Project(Vector3.UnitY * 7));
        Assert.Equal(v, Vector3.Zero.NormalizedSafe(v));
        Assert.False(float.IsFinite(Vector3.Zero.Normalized().X));
        Assert.Equal(0, float3Ext.Angle(Vector3.Zero, v));
    }

    [Fact]
    public void AnglesAreInDegrees()
    {
        Assert.Equal(180, float3Ext.Angle(Vector3.UnitX, -Vector3.UnitX), 1e-4f);
        Assert.Equal(0, float3Ext.Angle(new Vector3(0.1f, 0.7f, 0.3f), new Vector3(0.2f, 1.4f, 0.6f)), 0.05f);
        var turned = Quaternion.AboutAxis(Vector3.UnitX, 40);
        Assert.Equal(0, quatExt.Angle(turned, -turned), 0.05f);
        Assert.Equal(40, quatExt.Angle(Quaternion.Identity, turned), 1e-3f);
    }

    [Theory]
    [InlineData(0, float.Epsilon, true)]
    [InlineData(1000, 1000.0009f, true)]
    [InlineData(1, 1.00001f, false)]
    [InlineData(1, float.NaN, false)]
    public void ApproximatelyGoesByTheLargerNumber(float a, float b, bool same) => Assert.Equal(same, mathExt.Approximately(a, b));
}
