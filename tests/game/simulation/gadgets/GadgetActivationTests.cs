using Zell.Clankers.Simulation;
using static Zell.Clankers.Simulation.GadgetActivation;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>Ticks of an eighth of a second.</summary>
public class GadgetActivationTests
{
    private const float DeltaTime = 0.125f;

    [Theory]
    [InlineData(ActivationType.ManualShoot, "x", "x...x...x........................x...x")]
    [InlineData(ActivationType.ManualShoot, "x......x.......................x", "x......x.......................x")]
    [InlineData(ActivationType.ManualShootWithTimeLimit, "x.........x", "x..........")]
    [InlineData(ActivationType.AutoShoot, "x.........", "x...x...x.")]
    [InlineData(ActivationType.TimeBased, "x.........", "xxxxxxx...")]
    [InlineData((ActivationType)0, "x", "xxxxx")]
    public void EachTypeFiresInItsOwnWay(ActivationType type, string trigger, string expected)
    {
        var gadget = new GadgetComponent { GadgetData = DataOf(type) };

        Assert.Equal(expected, Fire(ref gadget, trigger.PadRight(expected.Length, trigger.Length == 1 ? 'x' : '.'), hasTarget: true));
    }

    [Fact]
    public void AGadgetThatCountsHitsWaitsForATarget()
    {
        var gadget = new GadgetComponent { GadgetData = DataOf(ActivationType.AutoShootWithTimeLimit) };

        Fire(ref gadget, "x..", hasTarget: false);
        Assert.Equal((0, 0), (gadget.NumShoots, gadget.LastShootCooldown));
        Assert.Equal("x..", Fire(ref gadget, "...", hasTarget: true));
        Assert.Equal(1, gadget.NumShoots);
    }

    [Fact]
    public void ItCoolsDownAfterTheLastShot()
    {
        var gadget = new GadgetComponent { GadgetData = DataOf(ActivationType.ManualShoot) };

        Fire(ref gadget, "x", hasTarget: true);
        Assert.True(gadget.IsActive);
        Assert.Equal(0, gadget.CooldownPercent);
        Fire(ref gadget, "xxxxxxxx", hasTarget: true);
        Assert.Equal((false, 3, 1), (gadget.IsActive, gadget.CooldownTime, gadget.CooldownPercent));
        Fire(ref gadget, "xxxxxxxxxxxx", hasTarget: true);
        Assert.Equal(0.5f, gadget.CooldownPercent);
    }

    private static GadgetData DataOf(ActivationType type)
    {
        var configuration = new GadgetConfiguration
        {
            gadgetEffect = new GadgetEffect { stunnedState = new StunnedStateConfiguration(), damage = new DamageConfiguration() },
        };
        var activation = configuration.activation;
        activation.activationType = type;
        activation.numShoots = 3;
        activation.timeBetweenShoot = 0.5f;
        activation.duration = 0.75f;
        return configuration.ToGadgetData();
    }

    /// <summary>Pulls the trigger as the text says, a sign a tick, and returns the shots in the same way.</summary>
    private static string Fire(ref GadgetComponent gadget, string trigger, bool hasTarget)
    {
        var shots = "";
        foreach (var pull in trigger)
        {
            var fires = GadgetActivationLogic.UpdateActivation(ref gadget, pull == 'x', DeltaTime);
            shots += fires ? 'x' : '.';
            if (fires)
            {
                GadgetActivationLogic.OnGadgetExecution(ref gadget, hasTarget);
            }
        }

        return shots;
    }
}
