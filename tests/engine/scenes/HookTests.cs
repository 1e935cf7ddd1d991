using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Scenes;

public sealed class HookTests : IDisposable
{
    private const float Frame = 1 / 30f;
    private readonly Runtime runtime = new();

    public HookTests() => Recorder.Take();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void AnObjectLivesFromAwakeToDestroy()
    {
        var car = new SceneObject("car");
        car.Add<Recorder>();
        Assert.Equal("car awake, car enable", Recorder.Take());

        runtime.RunFrame(Frame);
        Assert.Equal("car start, car fixed, car update, car late", Recorder.Take());

        car.SetActive(false);
        runtime.RunFrame(Frame);
        Assert.Equal("car disable", Recorder.Take());

        car.SetActive(true);
        runtime.RunFrame(Frame);
        Assert.Equal("car enable, car fixed, car update, car late", Recorder.Take());

        car.Destroy();
        Assert.Equal("", Recorder.Take());
        Assert.Null(car.OrNull());
        runtime.RunFrame(Frame);
        Assert.Equal("car disable, car destroy", Recorder.Take());
        Assert.Empty(runtime.Scenes.ActiveScene.Roots);
    }

    [Fact]
    public void WhatIsSwitchedOffSleepsUntilEverythingAboveIsOn()
    {
        var garage = new SceneObject("garage") { IsActive = false };
        var car = new SceneObject("car", garage);
        car.Add<Recorder>();
        new SceneObject("wheel", car).Add<Recorder>();
        runtime.RunFrame(Frame);
        Assert.Equal("", Recorder.Take());

        garage.SetActive(true);
        Assert.Equal("car awake, wheel awake, car enable, wheel enable", Recorder.Take());
    }

    [Fact]
    public void SessionsRunInFrontOfUpdatesAndBehindLateUpdates()
    {
        new SceneObject("car").Add<Recorder>();
        runtime.Loop.InsertFirst(FramePhase.Update, null, () => Recorder.Calls.Add("session"));
        runtime.Loop.Append(FramePhase.PreLateUpdate, null, () => Recorder.Calls.Add("session end"));
        Recorder.Take();
        runtime.RunFrame(Frame);
        Assert.Equal("session, car start, car fixed, car update, car late, session end", Recorder.Take());
    }

    [Fact]
    public void LowerNumbersAreUpdatedFirst()
    {
        new SceneObject("car").Add<Recorder>();
        new SceneObject("camera").Add<EarlyRecorder>();
        runtime.RunFrame(0);
        Recorder.Take();
        runtime.RunFrame(0);
        Assert.Equal("camera update, car update, camera late, car late", Recorder.Take());
    }

    [Fact]
    public void ABehaviourThatThrowsDoesNotStopTheOthers()
    {
        var errors = new List<string>();
        void Listen(LogEntry entry) => errors.Add(entry.Message);
        EngineLog.WrittenOnThisThread += Listen;
        new SceneObject("bomb").Add<Bomb>();
        new SceneObject("car").Add<Recorder>();
        runtime.RunFrame(0);
        EngineLog.WrittenOnThisThread -= Listen;
        Assert.Contains("car update", Recorder.Take());
        Assert.Equal(["Bomb on 'bomb' failed in OnUpdate."], errors);
    }

    [Fact]
    public void AFrameWithHundredsOfObjectsAllocatesNothing()
    {
        for (var i = 0; i < 300; i++)
        {
            var parent = new SceneObject("parent");
            parent.Add<Spinner>();
            new SceneObject("child", parent).Add<Spinner>();
        }

        Assert.Equal(0, Allocations.Of(() => runtime.RunFrame(Frame)));
    }

    [Fact]
    public void UnloadingASceneEndsItsObjectsAndThenTells()
    {
        var level = runtime.Scenes.Create("level");
        runtime.Scenes.ActiveScene = level;
        new SceneObject("car").Add<Recorder>();
        var kept = new SceneObject("kept");
        kept.MoveTo(runtime.Scenes.Lasting);
        Recorder.Take();

        runtime.Scenes.Unload(level, () => Recorder.Calls.Add("unloaded"));
        runtime.RunFrame(Frame);
        Assert.Equal("car disable, car destroy, unloaded", Recorder.Take());
        Assert.Null(runtime.Scenes.Find("level"));
        Assert.True(runtime.Scenes.ActiveScene.IsLoaded);
        Assert.True(kept.IsAlive);
    }

    [Fact]
    public void WhatLeavesADestroyedObjectInTimeLivesOn()
    {
        var car = new SceneObject("car");
        var pilot = new SceneObject("pilot", car);
        pilot.Add<Recorder>();
        Recorder.Take();
        car.Destroy();
        Assert.False(pilot.IsAlive);
        pilot.Transform.SetParent(null);
        Assert.True(pilot.IsAlive);
        runtime.RunFrame(0);
        Assert.Equal("pilot start, pilot update, pilot late", Recorder.Take());
    }

    [Fact]
    public void WhatAFixedUpdateMakesStartsBeforeItIsUpdated()
    {
        new SceneObject("factory").Add<Factory>();
        Recorder.Take();
        runtime.RunFrame(2 * Frame);
        Assert.Equal("car awake, car enable, car start, car fixed, car update, car late", Recorder.Take());
    }

    /// <summary>What is saved is one of those that would go next.</summary>
    [Fact]
    public void ALastHookMaySaveASibling()
    {
        var car = new SceneObject("car");
        var pilot = new SceneObject("pilot", car);
        new SceneObject("trunk", car).Add<Recorder>();
        new SceneObject("seat", car).Add<Ejector>().passenger = pilot;
        new SceneObject("other").Add<Recorder>().Owner.Destroy();
        Recorder.Take();

        car.Destroy();
        runtime.RunFrame(0);
        Assert.Equal("other disable, other destroy, trunk disable, trunk destroy", Recorder.Take());
        Assert.True(pilot.IsAlive);
    }

    [Fact]
    public void WhoIsSwitchedOnDuringTheUpdatesStartsFirst()
    {
        var car = new SceneObject("car") { IsActive = false };
        var driver = new SceneObject("driver").Add<Told>();
        car.Add<Recorder>();
        car.SetActive(true);
        (driver.starts, driver.updates) = (() => car.SetActive(false), () => car.SetActive(true));
        Recorder.Take();
        runtime.RunFrame(0);
        Assert.Equal("car disable, car enable, car start, car late", Recorder.Take());
    }

    [Fact]
    public void TheLastHookOfABehaviourMayDestroyAnObject()
    {
        var car = new SceneObject("car");
        car.Add<Recorder>();
        var alarm = new SceneObject("alarm").Add<Told>();
        alarm.ends = car.Destroy;
        Recorder.Take();
        alarm.Destroy();
        runtime.RunFrame(0);
        Assert.EndsWith("car disable, car destroy", Recorder.Take());
    }

    [Fact]
    public void WhatIsMadeAtTheVeryEndEndsAsWell()
    {
        new SceneObject("wreck").Add<Told>().ends = () => new SceneObject("smoke").Add<Recorder>();
        Recorder.Take();
        runtime.Dispose();
        Assert.Equal("smoke awake, smoke enable, smoke disable, smoke destroy", Recorder.Take());
    }

    [UpdateOrder(-1)]
    private sealed class EarlyRecorder : Recorder;

    private sealed class Bomb : Behaviour
    {
        protected override void OnUpdate() => throw new InvalidOperationException("boom");
    }

    private sealed class Factory : Behaviour
    {
        protected override void OnFixedUpdate()
        {
            if (Recorder.Calls.Count == 0)
            {
                new SceneObject("car").Add<Recorder>();
            }
        }
    }

    private sealed class Told : Behaviour
    {
        public Action? starts;
        public Action? updates;
        public Action? ends;

        protected override void OnStart() => starts?.Invoke();

        protected override void OnUpdate() => updates?.Invoke();

        protected override void OnDestroy() => ends?.Invoke();
    }

    private sealed class Ejector : Behaviour
    {
        public SceneObject passenger = null!;

        protected override void OnDestroy() => passenger.Transform.SetParent(null);
    }

    private sealed class Spinner : Behaviour
    {
        protected override void OnUpdate() => Transform.LocalPosition += System.Numerics.Vector3.UnitX;

        protected override void OnLateUpdate() => _ = Transform.LocalToWorld;
    }
}
