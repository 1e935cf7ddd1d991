using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

public class WorldModifyContextTests : SessionFixture
{
    [Fact]
    public void ASystemLivesFromItsFirstRequestToItsLastRelease()
    {
        var context = Context();
        var steps = Session.SimulationWorld.System<HcFixedStepGroup>();
        var rule = context.RequestSystem<Rule>();
        Assert.Same(rule, context.RequestSystem<Rule>());
        Assert.Contains(rule, steps.Members);

        context.ReleaseSystem<Rule>();
        Assert.Same(rule, context.GetSystemNoRefCount<Rule>());

        context.ReleaseSystem<Rule>();
        Assert.Null(context.GetSystemNoRefCount<Rule>());
        Assert.DoesNotContain(rule, steps.Members);
    }

    [Fact]
    public void WhatAStateHasBorrowedGoesBackNewestFirstAlsoWhenAStepOfItFails()
    {
        var order = new List<string>();
        var borrowed = new Borrowed();
        borrowed.Take(() => order.Add("+A"), () => order.Add("-A"));
        borrowed.Take(() => order.Add("+B"), () => throw new InvalidOperationException("stuck"));
        borrowed.Take(() => order.Add("+C"), () => order.Add("-C"));
        Session.QueueWorldModifier((_, context) => borrowed.System<Rule>(context));

        // The state ends before the world has changed: the request still comes first, and is still taken back.
        borrowed.Return(Session);
        RunFrame();

        Assert.Equal(["+A", "+B", "+C", "-C", "-A"], order);
        Assert.Null(Session.SimulationWorld.Find<Rule>());
        Assert.Single(TakeErrors());
    }

    [Fact]
    public void ReleasesWithoutARequestAreErrors()
    {
        var context = Context();
        context.ReleaseSystem<Rule>();
        Session.SimulationWorld.GetOrCreate<Rule>();
        context.ReleaseSystem<Rule>();

        Assert.Equal(2, TakeErrors().Count);
        Assert.Null(context.GetSystemNoRefCount<Rule>());
    }

    [Fact]
    public void AGroupRequestedAfterItsMemberNeverRuns()
    {
        var context = Context();
        context.RequestSystem<InnerRule>();
        context.RequestSystem<RuleGroup>();
        RunFrame();
        Assert.Equal(0, Session.SimulationWorld.System<InnerRule>().Runs);

        context.ReleaseSystemGroupRecursively<RuleGroup>();
        context.RequestSystem<RuleGroup>();
        context.RequestSystem<InnerRule>();
        RunFrame();
        Assert.NotEqual(0, Session.SimulationWorld.System<InnerRule>().Runs);
    }

    [Fact]
    public void AGroupIsReleasedWithItsMembersAndTheirMembers()
    {
        var context = Context();
        context.RequestSystem<RuleGroup>();
        context.RequestSystem<InnerGroup>();
        context.RequestSystem<InnerRule>();
        context.RequestSystem<DeepRule>();

        context.ReleaseSystemGroupRecursively<RuleGroup>();

        Type[] released = [typeof(RuleGroup), typeof(InnerGroup), typeof(InnerRule), typeof(DeepRule)];
        Assert.All(released, type => Assert.Null(context.GetSystemNoRefCount(type)));
        Assert.Throws<InvalidOperationException>(() => context.ReleaseSystemGroupRecursively(typeof(HcPlayerInputSystem)));
    }

    public abstract class CountingSystem(World world) : EntitySystem(world)
    {
        public int Runs { get; private set; }

        protected override void OnUpdate() => Runs++;
    }

    [UpdateIn<HcFixedStepGroup>]
    public sealed class Rule(World world) : CountingSystem(world);

    [UpdateIn<HcFixedStepGroup>]
    public sealed class RuleGroup(World world) : SystemGroup(world);

    [UpdateIn<RuleGroup>]
    public sealed class InnerGroup(World world) : SystemGroup(world);

    [UpdateIn<RuleGroup>]
    public sealed class InnerRule(World world) : CountingSystem(world);

    [UpdateIn<InnerGroup>]
    public sealed class DeepRule(World world) : CountingSystem(world);
}
