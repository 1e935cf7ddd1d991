using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Tests.Presentation;

/// <summary>Values that take their time.</summary>
public sealed class ValueDelayerTests
{
    [Fact]
    public void ANewTargetStartsFromTheValueThatIsShown()
    {
        var value = new FloatDelayer(0, 10, 2);
        value.Update(0.5f);
        Assert.Equal(2.5f, value.Current);

        value.SetTarget(20);
        value.Update(1);
        value.SetTarget(20.000001f);
        Assert.Equal(11.25f, value.Current);
        Assert.True(value.Update(1));
        Assert.Equal(20, value.Current);
        Assert.False(value.Update(1));
        Assert.True(new FloatDelayer(1, 5, 0) is { Finished: true, Current: 5 });
    }

    [Fact]
    public void SwitchesOfADriverFlipHalfway()
    {
        var control = new VehicleControlDelayer(default, new VehicleControl { Steering = 1, Brake = true }, 1);
        control.Update(0.49f);
        Assert.True(control.Current is { Brake: false, Steering: 0.49f });
        control.Update(0.02f);
        Assert.True(control.Current.Brake);
    }
}
