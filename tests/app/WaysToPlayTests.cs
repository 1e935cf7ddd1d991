using System.Numerics;
using Orvane.Injection;
using Zell.Clankers.Accounts;
using Zell.Clankers.Collections;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;
using Zell.Engine.Storage;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Tests.App;

/// <summary>Mouse, keys, gamepad and finger: each alone leads through all screens and into the second match.</summary>
public sealed class WaysToPlayTests : ProgramFixture
{
    /// <summary>Nobody looks longer for a key.</summary>
    private const int MostSteps = 30;

    private static readonly Vector2[] Directions = [Vector2.UnitX, -Vector2.UnitX, Vector2.UnitY, -Vector2.UnitY];

    public enum Way
    {
        Mouse,
        Keyboard,
        Gamepad,
        Finger,
    }

    [Theory]
    [InlineData(Way.Mouse)]
    [InlineData(Way.Keyboard)]
    [InlineData(Way.Gamepad)]
    [InlineData(Way.Finger)]
    public void EachDeviceLeadsFromTheFirstStartIntoTheSecondMatch(Way way)
    {
        // All that one level costs, of a vehicle that isn't the first in the shop.
        new AccountFile(new DataFolder(Runtime.DataFolder.PathOf("synced")), "account.json", TimeProvider.System)
            .Change(LocalAccount.CoreUserId, account => account.Vehicles[1004].Parts = 5);
        Start();
        WaitFor(GameStates.IdCard);
        Press(way, () => Find<IdCardView>()?.okButton);
        WaitFor(GameStates.Lobby);

        Press(way, () => Find<LobbyView>()?.collectionButton);
        Press(way, () => FindAll<VehicleCollectionCardView>().Find(card => card.VehicleId == VehicleId.Racer)?.cardButton);
        Press(way, () => FindAll<VehicleCollectionCardHighlightedView>().Find(card => card.IsHighlighted())?.upgradeButton);
        var products = ContextRoot.GetContainerByIdentifier(ContextId.Main).Resolve<ProductsManager>();
        WaitUntil(() => products.GetProducts(ClankersPlacements.GARAGE) is not null);
        Press(way, () => Find<VehicleUpgradeView>()?.upgradeButton);
        WaitUntil(() => Find<MetaTopHudView>()!.BackEvent is null);
        Press(way, () => Find<MetaTopHudView>() is { BackEvent: not null } top ? top.backButton : null);
        Press(way, () => FindAll<VehicleCollectionCardView>().Find(card => card.VehicleId == VehicleId.Racer)?.cardButton);
        Press(way, () => FindAll<VehicleCollectionCardHighlightedView>().Find(card => card.IsHighlighted())?.selectButton);
        Assert.False(Find<LobbyView>()!.pilotPosition.Owner.IsActiveInScene, "Who comes back to the lobby sees the vehicle of before.");
        Press(way, () => Find<LobbyView>()?.gameModeButton);
        Press(way, () => Find<GameModeSelectionView>()?.vorazAreVudeButton);
        Press(way, () => Find<MetaTopHudView>()?.settingsButton);
        Assert.False(GoBack(), "Who wants back before the screen is there is asked whether to end the program.");
        Press(way, () => Find<SettingsView>()?.musicToggle);
        Press(way, () => Find<SettingsView>()?.soundToggle);
        var choices = $"LocalPersistedData_{LocalAccount.CoreUserId}_0.json";
        Runtime.DataFolder.Delete(choices);
        Press(way, () => Find<SettingsView>()?.closeButton);
        Press(way, () => Find<LobbyView>()?.playButton);
        Assert.False(Runtime.DataFolder.Has(choices), "Who comes back to the lobby has to wait for the disk.");
        Assert.False(GoBack(), "Who thinks better of it while the curtain closes ends the program.");
        WaitFor(GameStates.InGame);

        var vehicles = ContextRoot.GetContainerByIdentifier(ContextId.Main).Resolve<VehicleManager>();
        Assert.Equal("Racer", vehicles.VehicleToPlay);
        Assert.Equal(1, vehicles.LevelToPlay);
        Assert.Equal([vehicles.GetVehicleIndex("Racer", 1), vehicles.GetVehicleIndex("Buggy", 0)], vehicles.Choices.Select(choice => choice.Type));
        Assert.Equal((0, 0), (Runtime.Preferences.GetNumber("music", 1), Runtime.Preferences.GetNumber("sound", 1)));
        EndMatch();
        WaitFor(GameStates.MatchResults);
        Press(way, () => Find<ResultsScreenView>()?.playButton);
        WaitFor(GameStates.InGame);
    }

    private T? Find<T>()
        where T : Behaviour => Runtime.Scenes.FindFirst<T>();

    private List<T> FindAll<T>()
        where T : Behaviour => [.. Runtime.Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllInChildren<T>())];

    /// <summary>Waits until a control is there and its screen has come to rest, and uses it.</summary>
    private void Press(Way way, Func<Control?> find)
    {
        WaitUntil(() => find() is { IsUsable: true });
        Run(1);
        var control = find()!;
        switch (way)
        {
            case Way.Mouse:
                Runtime.Devices.Mouse.MoveTo(CentreOf(control));
                Runtime.RunFrame(1 / 60f);
                Runtime.Devices.Mouse.Press(MouseButton.Left);
                Run(0.1f);
                Runtime.Devices.Mouse.Release(MouseButton.Left);
                break;
            case Way.Finger:
                Runtime.Devices.Touches.Begin(1, CentreOf(control));
                Run(0.1f);
                Runtime.Devices.Touches.End(1, CentreOf(control));
                break;
            default:
                // Who writes a name ends it with the same key.
                if (Runtime.Canvases.Focus is not TextField)
                {
                    WalkTo(way, control);
                }

                Push(way, default);
                break;
        }

        Runtime.RunFrame(1 / 60f);
    }

    /// <summary>As a player does it: towards the control, and another way where that leads nowhere new.</summary>
    private void WalkTo(Way way, Control control)
    {
        var tried = new HashSet<(Control?, Vector2)>();
        for (var step = 0; Runtime.Canvases.Focus != control || !Runtime.Canvases.IsUsedWithKeys; step++)
        {
            Assert.True(step < MostSteps, $"{way} doesn't get to '{control.Owner.Path}', only to '{Runtime.Canvases.Focus?.Owner.Path}'.");
            var at = Runtime.Canvases.Focus;
            var towards = CentreOf(control) - (at is null ? default : CentreOf(at));
            var direction = Directions.Where(direction => !tried.Contains((at, direction))).DefaultIfEmpty(Vector2.UnitY).MaxBy(direction => Vector2.Dot(direction, towards));
            if (Runtime.Canvases.IsUsedWithKeys)
            {
                tried.Add((at, direction));
            }

            Push(way, direction);
        }
    }

    /// <summary>An arrow, or what presses the control.</summary>
    private void Push(Way way, Vector2 direction)
    {
        if (way == Way.Keyboard)
        {
            var key = direction == default ? Key.Return
                : direction.X > 0 ? Key.Right : direction.X < 0 ? Key.Left : direction.Y > 0 ? Key.Up : Key.Down;
            Runtime.Devices.Keyboard.Press(key);
            Runtime.RunFrame(1 / 60f);
            Runtime.Devices.Keyboard.Release(key);
        }
        else
        {
            var gamepad = Runtime.Devices.Gamepads.Count > 0 ? Runtime.Devices.Gamepads[0] : Runtime.Devices.Connect(1);
            var button = direction == default ? GamepadControl.LowerButton
                : direction.X > 0 ? GamepadControl.PadRight : direction.X < 0 ? GamepadControl.PadLeft
                : direction.Y > 0 ? GamepadControl.PadUp : GamepadControl.PadDown;
            gamepad.Set(button, 1);
            Runtime.RunFrame(1 / 60f);
            gamepad.Set(button, 0);
        }

        Runtime.RunFrame(1 / 60f);
    }

    private static Vector2 CentreOf(Control control)
    {
        var centre = Vector3.Transform(new Vector3(control.Rect.Rect.Centre, 0), control.Rect.LocalToWorld);
        return new Vector2(centre.X, centre.Y);
    }
}
