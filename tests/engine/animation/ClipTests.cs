using Zell.Clankers.Tests.Canvas;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Animation;

public sealed class ClipTests : CanvasFixture
{
    [Fact]
    public void AClipPlaysToItsEndAndBackwardsToItsBeginning()
    {
        var player = Player();
        Assert.False(player.IsPlaying);
        Assert.True(player.Play("slide"));
        Frames(1, 0.25f);
        Assert.Equal(25, player.Get<Panel>()!.Rect.AnchoredPosition.X);
        Assert.True(player.IsPlaying);
        Frames(3, 0.25f);
        Assert.Equal(100, player.Get<Panel>()!.Rect.AnchoredPosition.X);
        Assert.False(player.IsPlaying);

        var state = player["slide"]!;
        (state.NormalisedTime, state.Speed) = (1, -1);
        player.Play("slide");
        Frames(3, 0.25f);
        Assert.True(player.IsPlaying);
        Frames(1, 0.25f);
        Assert.False(player.IsPlaying);
        Assert.Equal(0, player.Get<Panel>()!.Rect.AnchoredPosition.X);
    }

    [Fact]
    public void NumbersOfBehavioursAndTheAlphaOfChildrenCanBePlayed()
    {
        var player = Player();
        player.Play();
        Frames(1, 1.5f);
        Assert.Equal(5, player.Get<Panel>()!.Radius);
        Assert.Equal(0.5f, player.Owner.Transform.GetChild(0).Owner.Get<CanvasGroup>()!.Alpha);
        Assert.True(player.IsPlaying);
        Assert.False(player.Play("missing"));
    }

    private ClipPlayer Player()
    {
        var player = Add<Panel>("panel", 0, 0, 100, 100).Owner.Add<ClipPlayer>();
        Add<Panel>("child", 0, 0, 10, 10, (RectTransform)player.Transform);
        var slide = new ClipTrack { Property = "x", Curve = Curve.Linear(0, 0, 1, 100) };
        player.Clips = [new AnimationClip { Name = "slide", Tracks = [slide] }];
        player.Clip = new AnimationClip
        {
            Loops = true,
            Tracks =
            [
                new ClipTrack { Property = "Panel.Radius", Curve = Curve.Linear(0, 0, 1, 10) },
                new ClipTrack { Path = "child", Property = "alpha", Curve = Curve.Linear(0, 0, 1, 1) },
            ],
        };
        return player;
    }

    private void Frames(int count, float delta)
    {
        for (var i = 0; i < count; i++)
        {
            Runtime.RunFrame(delta);
        }
    }
}
