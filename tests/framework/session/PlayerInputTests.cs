/*
 * Checks how samplers feed the input components of players. A sampler is registered for a player
 * and asked in each fixed step, and its answer is written to the player's entity. Registering
 * another for the same input replaces the former, and unregistering takes the component away with
 * the sampler.
 */
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class PlayerInputTests : SessionFixture
{
    [Fact]
    public void ThePlayersSamplerIsAskedOnceAStep()
    {
        var (driver, remote) = (Session.CreatePlayer(), Session.CreatePlayer());
        var replaced = new Sampler();
        var sampler = new Sampler();
        Session.RegisterPlayerInputSampler(driver, replaced);
        Session.RegisterPlayerInputSampler(driver, sampler);
        // This player has no sampler. His input is set by hand and must survive both the steps and
        // the unregistering below.
        Entities.Add(Session.GetPlayerEntity(remote), new Pedals { throttle = 50 });
        Session.SetMaxFixedUpdatesPerFrame(3);

        RunFrame(Step * 3);

        Assert.Equal(0, replaced.Asked);
        // The sampler answers with its own count, so 3 is the answer to the third and last step.
        Assert.Equal(3, Entities.Read<Pedals>(Session.GetPlayerEntity(driver)).throttle);
        Assert.Equal(50, Entities.Read<Pedals>(Session.GetPlayerEntity(remote)).throttle);

        Session.UnregisterAllInputSamplersForPlayer(remote);
        Session.UnregisterAllInputSamplersForPlayer(driver);
        RunFrame();

        Assert.Equal(3, sampler.Asked);
        Assert.False(Entities.Has<Pedals>(Session.GetPlayerEntity(driver)));
        Assert.True(Entities.Has<Pedals>(Session.GetPlayerEntity(remote)));
    }

    [Fact]
    public void OnlyPlayersOfTheSessionGiveInput()
    {
        var player = Session.CreatePlayer();
        // The player object outlives its entity, and it is the entity that registering looks for.
        Session.DestroyPlayer(player);

        Assert.Equal(
            "Unable to find player entity!",
            Assert.Throws<InvalidOperationException>(() => Session.RegisterPlayerInputSampler(player, new Sampler())).Message);
    }

    [Fact]
    public void AFrameAllocatesNothing()
    {
        // With a sampler and physics in place, the frame measured does more than an empty one.
        Session.RegisterPlayerInputSampler(Session.CreatePlayer(), new Sampler());
        Session.QueueWorldModifier(new HcAddPhysicsSystemsModifier());
        Assert.Equal(0, Allocations.Of(() => RunFrame()));
    }

    private struct Pedals : IComponent
    {
        public int throttle;
    }

    private sealed class Sampler : IHcPlayerInputSampler<Pedals>
    {
        public int Asked { get; private set; }

        public Pedals SampleInput() => new() { throttle = ++Asked };
    }
}
