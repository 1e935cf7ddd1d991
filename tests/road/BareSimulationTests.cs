using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Road;

public sealed class BareSimulationTests : IDisposable
{
    private readonly Engine.Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void ASceneCanRunASessionWithoutTheWholeStart()
    {
        ModelFile.Register(runtime.Content);
        var stage = new SceneObject("Stage") { IsActive = false };
        var runner = stage.Add<HalcyonRunner>();
        runner.simulationFactory = new SimulationSessionStateFactory();
        runner.presentationFactory = new HcSceneObjectPresentationStateFactory();
        runner.observerFactory = new GameObserverStateFactory { observerPrefab = new("objects/match/observer") };
        runner.playerFactory = new GamePlayerStateFactory { playerPrefab = new("objects/match/player") };
        stage.Add<MiniBootstrap>();
        stage.SetActive(true);
        for (var frame = 0; frame < 30; frame++)
        {
            runtime.RunFrame(1 / 30f);
        }

        Assert.True(runner.Session!.GetTimeComponent().simulationTick > 10);

        stage.Destroy();
        runtime.RunFrame(1 / 30f);
        Assert.Null(runner.Session);
    }
}
