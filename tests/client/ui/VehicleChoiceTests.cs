using System.Numerics;
using Zell.Clankers.Collections;
using Zell.Clankers.Input;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Content;
using Zell.Clankers.Ui;
using Zell.Debugging;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Entities;

namespace Zell.Clankers.Tests.Ui;

/// <summary>A player loses his vehicle and says what comes back.</summary>
public sealed class VehicleChoiceTests : ContentFixture
{
    private const float Frame = 1 / 60f;

    private LevelHalcyonRunner runner = null!;

    public enum Way
    {
        Digits,
        Gamepad,
        Mouse,
        Finger,
    }

    private UIVehicleChoice Choice => Runtime.Scenes.FindFirst<UIVehicleChoice>()!;

    private SimulationSessionState Rules => runner.ClientSession!.GetSessionState<SimulationSessionState>()!;

    private Entity Vehicle => Rules.GetVehicleEntityForPlayerId(runner.ClientSession!.GetPlayerId(runner.LocalPlayer!));

    private int VehicleType => runner.ClientSession!.EntityManager.Read<VehicleTypeIdentifier>(Vehicle).Value;

    [Theory]
    [InlineData(Way.Digits)]
    [InlineData(Way.Gamepad)]
    [InlineData(Way.Mouse)]
    [InlineData(Way.Finger)]
    public void WhoIsBrokenTakesAnotherOfHisVehicles(Way way)
    {
        using var match = Start("racer,scout,dozer");
        var pad = Runtime.Devices.Connect(1);
        Assert.False(Choice.root.IsActive);

        // A server may know it at another level.
        runner.ClientSession!.EntityManager.Write<VehicleTypeIdentifier>(Vehicle).Value += 2;
        Break();
        Assert.True(Choice.root.IsActive);
        Assert.Equal([true, false, false], Choice.keys.Select(key => key.mark.IsActive));

        // Digits also choose developers' cameras, but not now.
        var camera = Runtime.Scenes.FindFirst<DebugCameras>()!;
        DebugMembers.Current.WereShown = true;

        switch (way)
        {
            case Way.Digits:
                Runtime.Devices.Keyboard.Press(Key.Digit3);
                break;
            case Way.Gamepad:
                Push(pad, GamepadControl.PadRight);
                Push(pad, GamepadControl.PadRight);
                Push(pad, GamepadControl.PadRight);
                break;
            case Way.Mouse:
                Runtime.Devices.Mouse.MoveTo(CentreOf(Choice.keys[2]));
                Runtime.Devices.Mouse.Press(MouseButton.Left);
                Run(2 * Frame);
                Runtime.Devices.Mouse.Release(MouseButton.Left);
                break;
            case Way.Finger:
                Runtime.Devices.Touches.Begin(1, CentreOf(Choice.keys[2]));
                Run(2 * Frame);
                Runtime.Devices.Touches.End(1, CentreOf(Choice.keys[2]));
                break;
        }

        Run(4 * Frame);
        Assert.False(camera.ShowDebugUI);
        Assert.Equal([false, false, true], Choice.keys.Select(key => key.mark.IsActive));
        Assert.Equal("Racer", NameOf(VehicleType));
        Run(6);
        Assert.False(Choice.root.IsActive);
        Assert.Equal("Dozer", NameOf(VehicleType));
        var gadget = Runtime.Scenes.FindFirst<GameObserverBehaviour>()!.TargetEntity.sceneObject!.GetInChildren<GadgetVisuals>(includeInactive: true)!;
        Assert.Same(gadget.icon, Runtime.Scenes.FindFirst<UIPlayerGadget>()!.icon.Shape);

        Break();
        Assert.Equal([false, false, true], Choice.keys.Select(key => key.mark.IsActive));
    }

    [Fact]
    public void WhoHasChosenOnlyOneSeesNothing()
    {
        using var match = Start("racer");
        Break();
        Assert.False(Choice.root.IsActive);
        Assert.True(Choice.health.IsActive);
    }

    private LevelHalcyonRunner Start(string vehicles)
    {
        ModelFile.Register(Runtime.Content);
        var setup = new MatchSetup().Choose("course", vehicles);
        runner = setup.CreateRunner(MatchPicture.Of(setup));
        runner.Initialize();
        Run(1);
        return runner;
    }

    /// <summary>Until the wreck is gone.</summary>
    private void Break()
    {
        Runtime.Scenes.FindFirst<GamePlayerBehaviour>()!.RequestVehicleSuicide(0);
        Run(1.5f);
    }

    private void Push(Gamepad pad, GamepadControl control)
    {
        pad.Set(control, 1);
        Run(3 * Frame);
        pad.Set(control, 0);
        Run(3 * Frame);
    }

    private void Run(float seconds)
    {
        for (var frame = 0; frame < seconds / Frame; frame++)
        {
            Runtime.RunFrame(Frame);
        }
    }

    private static string NameOf(int type) => new MatchSetup().Vehicles.GetVehicleOfType(type)!.vehicleName;

    private static Vector2 CentreOf(Control control)
    {
        var centre = Vector3.Transform(new Vector3(control.Rect.Rect.Centre, 0), control.Rect.LocalToWorld);
        return new Vector2(centre.X, centre.Y);
    }
}
