using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Tests.Road;

/// <summary>Where the camera behind the screens ends up, whichever way the player takes.</summary>
public sealed class StageFlightTests : IDisposable
{
    private readonly Runtime runtime = new();

    public StageFlightTests()
    {
        ModelFile.Register(runtime.Content);
        ScreenScenes.Register();
    }

    public void Dispose() => runtime.Dispose();

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FromAnUpgradeStraightHomeAndToTheCollectionAgain(bool isFromInformation)
    {
        Showcase.Open("upgrade");
        Run();
        var camera = runtime.Scenes.FindFirst<StageCamera>()!;
        var background = runtime.Scenes.FindFirst<AcrossScreensBackgroundTimelines>()!;
        Assert.Equal(camera.Upgrade!.PoseIn(ScreenFrame.Current), camera.Pose);

        if (isFromInformation)
        {
            background.PlayFromCollectionToLobbyBackgroundAnimation();
        }
        else
        {
            background.PlayFromVehicleUpgradeToHomeAnimation();
        }

        Run();
        Assert.Equal(camera.Home.PoseIn(ScreenFrame.Current), camera.Pose);
        background.PlayFromLobbyToCollectionBackgroundAnimation();
        Run();
        Assert.Equal(camera.Collection!.PoseIn(ScreenFrame.Current), camera.Pose);
    }

    private void Run()
    {
        for (var i = 0; i < 10; i++)
        {
            runtime.RunFrame(0.1f);
        }
    }
}
