using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Tests.Simulation;

/// <summary>A gadget at the origin that looks along z, 10 metres far and 30 degrees to either side.</summary>
public class GadgetTargetingTests
{
    private static readonly Entity Owner = new(1, 1);

    private readonly StunnedStateConfiguration untouchable = new();
    private readonly StunnedStateConfiguration boring = new();
    private readonly StunnedStatesTable stuns;
    private readonly List<PossibleTarget> targets = [Target(1, 0, 0)];
    private GadgetData gadget = new()
    {
        TargetHeightPriority = 0.5f,
        DetectionAreas = [new() { RangeMin = 2, RangeMax = 10, RangeAngle = MathF.PI / 6 }],
    };

    public GadgetTargetingTests()
    {
        untouchable.FinishLoading("untouchable", "untouchable");
        untouchable.stateManagement.canBeTarget = false;
        boring.FinishLoading("boring", "boring");
        boring.stateManagement.beingATargetPreference = 0.01f;
        stuns = new StunnedStatesTable(new StunnedStateConfigurationCollection { objectsList = [untouchable, boring] });
    }

    [Theory]
    [InlineData(0, 10.9f, true)]
    [InlineData(0, 11.1f, false)]
    [InlineData(0, 1.9f, false)]
    [InlineData(5.6f, 8, true)]
    [InlineData(6, 8, false)]
    [InlineData(0, -8, false)]
    public void TheWholeTargetCounts(float x, float z, bool isSeen)
    {
        targets.Add(Target(2, x, z));

        Assert.Equal(isSeen, Find().Length == 1);
    }

    [Fact]
    public void WhatIsAllAroundTheGadgetIsSeen()
    {
        gadget = gadget with { DetectionAreas = [gadget.DetectionAreas[0] with { RangeMin = 0 }] };
        targets.Add(Target(2, 0, -0.5f));

        Assert.Equal([2], Find());
    }

    [Fact]
    public void AreasMayLookToTheSideOrAllAround()
    {
        var behind = gadget.DetectionAreas[0] with { LookAtRotation = Quaternion.AboutAxis(Vector3.UnitY, 180) };
        gadget = gadget with { DetectionAreas = [.. gadget.DetectionAreas, behind] };
        targets.Add(Target(2, 0, -8));
        Assert.Equal([2], Find());

        gadget = gadget with { DetectionAreas = [behind with { LookAtRotation = Quaternion.Identity, RangeAngle = MathF.PI }] };
        Assert.Equal([2], Find());
    }

    [Fact]
    public void FriendsTheDeadAndTheProtectedAreNoTargets()
    {
        targets[0] = targets[0] with { Team = new TeamComponent { Value = Team.TeamA } };
        targets.Add(Target(2, 0, 5) with { Team = new TeamComponent { Value = Team.TeamA } });
        targets.Add(Target(3, 0, 5) with { Health = 0 });
        targets.Add(Target(4, 0, 5) with { Stunnable = StunnedBy(untouchable) });
        targets.Add(Target(5, 0, 5) with { Team = new TeamComponent { Value = Team.TeamB } });
        targets.Add(Target(6, 0, 5));

        Assert.Equal([5, 6], Find());
    }

    [Fact]
    public void WhoIsStunnedAimsAtNobody()
    {
        targets[0] = targets[0] with { Stunnable = StunnedBy(boring) };
        targets.Add(Target(2, 0, 5));

        Assert.Empty(Find());
    }

    [Fact]
    public void TheBestTargetIsNearAheadAndNotStunned()
    {
        targets.Add(Target(2, 0, 8));
        targets.Add(Target(3, 0, 5) with { Stunnable = StunnedBy(boring) });
        targets.Add(Target(4, 0, 6));
        targets.Add(Target(5, 0, 6));
        targets.Add(Target(6, 3, 5));
        Assert.Equal([6, 4, 5, 2, 3], Find());

        gadget = gadget with { AngleToTargetPriority = 0.1f };
        Assert.Equal([4, 5, 2, 6, 3], Find());
    }

    [Theory]
    [InlineData(0, 3, 2)]
    [InlineData(1, 2, 3)]
    public void AGadgetMayRatherAimUpOrDown(float priority, int first, int second)
    {
        gadget = gadget with { TargetHeightPriority = priority };
        targets.Add(Target(2, 0, 6, y: 2));
        targets.Add(Target(3, 0, 8));

        Assert.Equal([first, second], Find());
    }

    private static PossibleTarget Target(int number, float x, float z, float y = 0) => new(
        new Entity(number, 1),
        new RigidPose(new Vector3(x, y, z), Quaternion.Identity),
        new TargetableData { VolumeRadius = 1 },
        default,
        Health: 1,
        default);

    private static StunnableComponent StunnedBy(StunnedStateConfiguration state) =>
        new() { CurrentStunnedStateId = state.GetId(), StunnedTimer = 1 };

    private int[] Find()
    {
        var found = new List<TargetCandidateData>();
        GadgetTargetSelectionLogic.FindAndPrioritizeTargets(
            gadget, Owner, RigidPose.Identity, targets[0].Team, targets.ToArray(), stuns, found);
        return [.. found.Select(target => target.Entity.Index)];
    }
}
