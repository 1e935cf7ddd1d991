using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Ui;

public sealed class TimelineTriggerTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly Timeline usual = new() { Name = "usual", Length = 5 };
    private readonly Timeline own = new() { Name = "own", Length = 5 };

    public void Dispose() => runtime.Dispose();

    [Theory]
    [InlineData(false, false, 2.5f)]
    [InlineData(true, false, 0.25f)]
    [InlineData(false, true, 2.5f)]
    public void AFigurePlaysItsTimelineWhileItCheers(bool loops, bool hasOwn, float time)
    {
        var figure = new SceneObject("figure");
        figure.SetActive(false);
        var directors = new SceneObject("TimelineDirectors", figure);
        var players = new[] { usual, own }.Select(timeline =>
        {
            var director = new SceneObject(timeline.Name, directors).Add<TimelineDirector>();
            director.Timeline = timeline;
            return director;
        }).ToArray();
        var cheer = new AnimatorState
        {
            Name = "cheer",
            Clip = new AnimationClip { Length = 2, Loops = true },
            Behaviours = [new TimelineTriggerSmb { Timeline = usual, Loop = loops }],
        };
        var animator = figure.Add<Animator>();
        animator.Controller = new AnimatorController
        {
            Layers = [new AnimatorLayer { States = [new AnimatorState { Name = "idle" }, cheer], Transitions = [new AnimatorTransition { To = "cheer", Trigger = "Win" }] }],
        };
        var definition = new AnimatorOverridesDefinition();
        definition.AddStateIfMissing(0, "cheer");
        definition.AddStateIfMissing(0, "cheer");
        Assert.Single(definition.overrides).timelineOverride = hasOwn ? own : null;
        figure.Add<AnimatorOverridesProvider>().overridesDefinition = definition;
        figure.SetActive(true);
        runtime.RunFrame(0.5f);
        Assert.DoesNotContain(players, player => player.IsPlaying);

        animator.SetTrigger("Win");
        runtime.RunFrame(0.5f);
        for (var frame = 0; frame < 5; frame++)
        {
            runtime.RunFrame(0.5f);
        }

        Assert.Equal([!hasOwn, hasOwn], players.Select(player => player.IsPlaying));
        Assert.Equal(time, players[hasOwn ? 1 : 0].Time, 0.5f);
    }
}
