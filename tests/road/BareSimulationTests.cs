using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Flow;
using Zell.Engine.Devices;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Road;

/// <summary>What engineers try things out in, without the whole start.</summary>
public sealed class BareSimulationTests : FlowFixture
{
    public BareSimulationTests() => ModelFile.Register(Engine.Content);

    [Fact]
    public void ASceneRunsASessionInWhichOneDrives()
    {
        var scene = Engine.Content.LoadScene("scenes/bare-session").Now();
        RunFrames(90);
        Assert.Same(scene, Engine.Scenes.ActiveScene);

        var runner = Engine.Scenes.FindFirst<HalcyonRunner>()!;
        var start = PositionOfVehicle(runner);
        Engine.Devices.Keyboard.Press(Key.W);
        RunFrames(120);
        Assert.True(Vector3.Distance(start, PositionOfVehicle(runner)) > 5, "The vehicle stands still.");
        Assert.InRange(RenderWorld.Current.MainCamera!.ToPicture(PositionOfVehicle(runner), 16 / 9f).X, 0.4f, 0.6f);

        runner.Owner.Destroy();
        RunFrames(1);
        Assert.Null(runner.Session);
    }

    [Fact]
    public void AGraphBeginsWithASessionThatItsOtherStatesFindUntilAllOfThemAreLeft()
    {
        var runner = new SceneObject("Runner").Add<HalcyonRunner>();
        runner.simulationFactory = new SimulationSessionStateFactory
        {
            childStates = [Engine.Content.Load<HcSerializedSessionStateFactory>("data/match/rules").Now()],
        };
        runner.presentationFactory = new HcSceneObjectPresentationStateFactory();
        runner.observerFactory = new GameObserverStateFactory { observerPrefab = new("objects/match/observer") };
        runner.playerFactory = new GamePlayerStateFactory { playerPrefab = new("objects/match/player") };
        var bootstrap = runner.Owner.Add<SimulationBootstrap>();
        bootstrap.runner = runner;

        Start(new FlowGraph("Main")
            .Place(new FlowGraph("Try").Place(new FlowGraph("Bootstrap").Runs(() => bootstrap)).Place(new FlowGraph("Drive").Logged(Diary))
                .Enter("In", "Bootstrap").Link("Bootstrap.Out", "Drive.In", Orvane.Flow.LinkType.Signal).Link("Drive.Out", "Out"))
            .Place(new FlowGraph("After"))
            .Enter("In", "Try").Link("Try.Out", "After.In"));
        RunFrames(10);
        var session = runner.Session;
        Assert.True(session!.GetTimeComponent().simulationTick > 0);
        Assert.Same(session, Loader.RootState!.GetContextDynamicData<IHcSession>());

        Send("Drive", "Out");
        Assert.Null(Loader.RootState!.GetContextDynamicData<IHcSession>());
        Assert.False(session.IsInitialised);
    }

    private static Vector3 PositionOfVehicle(HalcyonRunner runner)
    {
        var entities = runner.Session!.EntityManager;
        return entities.Read<Translation>(entities.Query<VehicleEntity, VehicleControl>().First).Value;
    }
}
