using System.Numerics;
using Zell.Engine;
using Zell.Engine.Animation;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Animation;

public sealed class AnimatorTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void TriggersNumbersAndConditionsMoveAFigure()
    {
        var animator = Figure(
            new AnimatorLayer
            {
                States = [State("rest"), State("hop", Track("y", 0, 2)), State("lie", Track("turnX", 90, 90))],
                Transitions =
                [
                    new AnimatorTransition { To = "hop", Trigger = "Jump", Fade = 0 },
                    new AnimatorTransition { From = "hop", To = "rest", AtEnd = true, Fade = 0 },
                    new AnimatorTransition { From = "rest", To = "lie", If = "tired", Fade = 0.5f },
                ],
            },
            new AnimatorLayer { Adds = true, States = [new AnimatorState { SampledBy = "lean", Clip = Clip(Track("x", -3, 3)) }] });
        var arm = animator.Transform.GetChild(0);
        arm.LocalPosition = new Vector3(10, 20, 30);
        animator.Owner.SetActive(true);

        animator.SetFloat("lean", 0.5f);
        Frames(1, 0.25f);
        Assert.Equal(new Vector3(11.5f, 20, 30), arm.LocalPosition);

        animator.SetTrigger("Jump");
        Frames(1, 0.25f);
        Frames(2, 0.25f);
        Assert.Equal(21, arm.LocalPosition.Y);
        Frames(3, 0.25f);
        Assert.Equal("rest", animator.GetState(0).Name);
        Assert.Equal(20, arm.LocalPosition.Y);

        animator.SetBool("tired", true);
        Frames(1, 0.25f);
        Frames(1, 0.25f);
        Assert.Equal(45, Quaternion.Angle(Quaternion.Identity, arm.LocalRotation), 3f);
        Frames(1, 0.25f);
        Assert.Equal(90, Quaternion.Angle(Quaternion.Identity, arm.LocalRotation), 0.01f);
    }

    [Fact]
    public void StatesTellTheirOwnAnimatorAndJobsFindTheBonesAsTheClipsLeaveThem()
    {
        var told = new AnimatorState { Name = "first", Behaviours = [new Diary { Word = "one" }] };
        var layer = new AnimatorLayer
        {
            States = [told, State("second")],
            Transitions = [new AnimatorTransition { From = "first", To = "second", Trigger = "Go" }],
        };
        var (one, other) = (Figure(layer), Figure(layer));
        one.Owner.SetActive(true);
        other.Owner.SetActive(true);
        var arm = one.Transform.GetChild(0);
        one.AddJob(new Push(arm), arm);
        Frames(3, 0.1f);
        one.SetTrigger("Go");
        Frames(2, 0.1f);

        Assert.Equal(1, arm.LocalPosition.X);
        Assert.Equal("one in, one out", Assert.Single(one.GetStateBehaviours<Diary>()).Text);
        Assert.Equal("one in", Assert.Single(other.GetStateBehaviours<Diary>()).Text);
    }

    [Fact]
    public void APartThatTheFigureLacksCostsOnlyItself()
    {
        var missing = new ClipTrack { Path = "tail", Property = "x", Curve = Curve.Constant(1) };
        var animator = Figure(new AnimatorLayer { States = [State("all", missing, Track("x", 4, 4))] });
        animator.Owner.SetActive(true);
        Frames(1, 0.1f);
        Assert.Equal(4, animator.Transform.GetChild(0).LocalPosition.X);
    }

    [Fact]
    public void APlayedClipLiesOverEverythingUntilItIsTakenOff()
    {
        var animator = Figure(new AnimatorLayer { States = [State("all", Track("x", 4, 4), Track("y", 2, 2))] });
        animator.Owner.SetActive(true);
        var arm = animator.Transform.GetChild(0);
        using (animator.Play(Clip(Track("x", 0, 10))))
        {
            Frames(1, 0.5f);
            Assert.Equal(new Vector3(5, 2, 0), arm.LocalPosition);
            Frames(3, 0.5f);
            Assert.Equal(new Vector3(10, 2, 0), arm.LocalPosition);
        }

        Frames(1, 0.1f);
        Assert.Equal(new Vector3(4, 2, 0), arm.LocalPosition);
    }

    [Theory]
    [InlineData("OnScore")]
    [InlineData("OnCollision")]
    [InlineData("OnGadgetHit")]
    [InlineData("StopCooldown")]
    public void EveryNameHasANumberAboveZero(string name) => Assert.True(Animator.ParameterId(name) > 0);

    [Fact]
    public void AFrameAllocatesNothing()
    {
        var animator = Figure(new AnimatorLayer { States = [State("wave", Track("turnX", 0, 40), Track("y", 0, 1))] });
        animator.Owner.SetActive(true);
        Frames(3, 0.01f);
        Assert.Equal(0, Allocations.Of(() => runtime.RunFrame(0.01f)));
    }

    private void Frames(int count, float delta)
    {
        for (var i = 0; i < count; i++)
        {
            runtime.RunFrame(delta);
        }
    }

    private static AnimationClip Clip(params ClipTrack[] tracks) => new() { Length = 1, Tracks = [.. tracks] };

    private static AnimatorState State(string name, params ClipTrack[] tracks) =>
        new() { Name = name, Clip = tracks.Length == 0 ? null : Clip(tracks) };

    private static ClipTrack Track(string property, float from, float to) =>
        new() { Path = "arm", Property = property, Curve = Curve.Linear(0, from, 1, to) };

    /// <summary>It is switched off until the test has posed it.</summary>
    private static Animator Figure(params AnimatorLayer[] layers)
    {
        var figure = new SceneObject("figure");
        figure.SetActive(false);
        _ = new SceneObject("arm", figure);
        var animator = figure.Add<Animator>();
        animator.Controller = new AnimatorController { Name = "test", Layers = [.. layers] };
        return animator;
    }

    private sealed class Push(Transform bone) : IPoseJob
    {
        public void Process(float deltaTime) => bone.LocalPosition += Vector3.UnitX;
    }

    public sealed class Diary : AnimatorStateBehaviour
    {
        public string Word { get; set; } = "";

        public string Text { get; private set; } = "";

        public override void OnStateEnter(Animator animator, AnimatorStateInfo state, int layer) => Text += $"{Word} in";

        public override void OnStateExit(Animator animator, AnimatorStateInfo state, int layer) => Text += $", {Word} out";
    }
}
