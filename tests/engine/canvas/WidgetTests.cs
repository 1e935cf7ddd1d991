using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;

namespace Zell.Clankers.Tests.Canvas;

public sealed class WidgetTests : CanvasFixture
{
    [Fact]
    public void AToggleAndASliderTellTheirNewValues()
    {
        var heard = new List<object>();
        var toggle = Add<Toggle>("toggle", 100, 500, 112, 56);
        toggle.Changed += isOn => heard.Add(isOn);
        Click(150, 520);
        Click(150, 520);

        var slider = Add<Slider>("slider", 100, 100, 252, 56);
        slider.Maximum = 10;
        slider.Changed += value => heard.Add(value);
        Drag(126, 128, 226, 128);
        Click(900, 128);
        slider.Value = 99;
        slider.Value = float.NaN;
        Assert.Equal([true, false, 5f, 10f], heard);
    }

    [Fact]
    public void AClickWithinOneFrameIsOneClickOfTheMouse()
    {
        Root.TakesKeys = true;
        var toggle = Add<Toggle>("toggle", 100, 500, 112, 56);
        Mouse.MoveTo(new Vector2(150, 520) * 2);
        Mouse.Press(MouseButton.Left);
        Mouse.Release(MouseButton.Left);
        for (var frame = 0; frame < 4; frame++)
        {
            Runtime.RunFrame(0.1f);
            Assert.Equal(DeviceKind.Keyboard, Runtime.Devices.InUse);
        }

        Assert.True(toggle.IsOn);
    }

    [Fact]
    public void ATextFieldTakesWhatIsTypedUntilItIsLeft()
    {
        var changes = new List<string>();
        var ends = new List<string>();
        var field = Add<TextField>("field", 100, 100, 400, 80);
        field.MaximumLength = 6;
        field.Changed += changes.Add;
        field.Ended += ends.Add;
        Type("lost");
        Click(200, 140);
        Assert.True(Runtime.Devices.Keyboard.WantsText);

        Type("Zi🚗");
        Press(Key.Backspace);
        Type("ggyyyyyy");
        Press(Key.Left, Key.Backspace, Key.Delete, Key.Home, Key.Delete);
        Assert.Equal(["Zi🚗", "Zi", "Ziggyy", "Ziggy", "Zigg", "igg"], changes);
        Assert.Empty(ends);

        Press(Key.Return);
        Type("lost");
        Assert.Equal(["igg"], ends);
        Assert.False(Runtime.Devices.Keyboard.WantsText);
    }

    [Fact]
    public void ATextIsMendedWhereItIsPressedOrReplacedAsAWhole()
    {
        var field = Add<TextField>("field", 100, 100, 400, 80);
        (field.TextSize, field.Text) = (40, "Zi🚗y");
        var painter = new RecordingPainter();
        ClickLetter(0.2f);
        ClickLetter(3.8f);
        Type("gg");
        Assert.Equal("Zi🚗ggy", field.Text);
        ClickLetter(-1);
        Type("a");
        ClickLetter(18);
        Type("!");
        Assert.Equal("aZi🚗ggy!", field.Text);

        // The key for more letters comes as Ctrl and Alt on some systems.
        Hold(Key.LeftControl, Key.RightAlt);
        Press(Key.A);
        Type("ą");
        Assert.Equal("aZi🚗ggy!ą", field.Text);
        Runtime.Devices.Keyboard.ReleaseAll();
        Hold(Key.RightControl);

        // Where French keyboards have their A.
        Runtime.Devices.Keyboard.Press(Key.Q, letter: Key.A);
        Runtime.RunFrame(0);
        Runtime.Devices.Keyboard.ReleaseAll();
        Type("Pat");
        Assert.Equal("Pat", field.Text);

        // What was too long to be seen as a whole had moved; the next text stands at the beginning again.
        Type(new string('o', 60));
        ClickLetter(5);
        Type("!");
        Runtime.Canvases.Paint(painter);
        field.Text = "Pat";
        ClickLetter(1);
        Type("!");
        Assert.Equal("P!at", field.Text);

        // The recording painter's letters are half as wide as they are high, and a text begins 24 units from the edge.
        void ClickLetter(float letters)
        {
            Runtime.Canvases.Paint(painter);
            Click(124 + (letters * 20), 140);
            Runtime.Canvases.Paint(painter);
        }
    }

    [Fact]
    public void AFullTextEndsWithAWholeLetterAndTakesNoMore()
    {
        var field = Add<TextField>("field", 100, 100, 400, 80);
        field.MaximumLength = 6;
        Click(200, 140);
        Type("Ziggy🚗");
        Assert.Equal("Ziggy", field.Text);

        Press(Key.Home);
        Type("abc");
        Assert.Equal("aZiggy", field.Text);
    }

    [Fact]
    public void KeysWalkBetweenControlsWhereTheCanvasWantsIt()
    {
        var clicks = new List<string>();
        foreach (var (name, x, y) in new[] { ("low", 100f, 100f), ("high", 100f, 400f), ("right", 600f, 390f) })
        {
            Add<Button>(name, x, y, 200, 100).Clicked += () => clicks.Add(name);
        }

        Press(Key.Down, Key.Return);
        Assert.Empty(clicks);

        Root.TakesKeys = true;
        Press(Key.Down, Key.Return, Key.Right, Key.Return, Key.Left, Key.Down, Key.Return, Key.Down, Key.Return);
        Assert.Equal(["high", "right", "low", "low"], clicks);
    }

    [Fact]
    public void TheWayBackIsFocusedOnlyUntilThereIsMoreOrWhenItIsChosen()
    {
        Root.TakesKeys = true;
        var back = Add<Button>("back", 100, 500, 100, 100);
        back.LeadsBack = true;
        Press(Key.Down);
        Assert.Same(back, Runtime.Canvases.Focus);

        var card = Add<Button>("card", 100, 100, 200, 100);
        Runtime.RunFrame(0.1f);
        Assert.Same(card, Runtime.Canvases.Focus);

        Press(Key.Up);
        Runtime.RunFrame(0.1f);
        Assert.Same(back, Runtime.Canvases.Focus);
    }

    [Fact]
    public void NoControlLooksChosenWhileItsScreenStillComesIn()
    {
        Root.TakesKeys = true;
        var old = Add<Button>("old", 100, 100, 200, 100);
        Press(Key.Down);
        Assert.True(old.ShowsFocus);

        old.Owner.SetActive(false);
        var next = Add<Button>("next", 100, 100, 200, 100);
        Runtime.RunFrame(0.1f);
        Assert.True(next is { IsFocused: true, ShowsFocus: false });
        Runtime.RunFrame(0.5f);
        Assert.True(next.ShowsFocus);
    }

    [Fact]
    public void ReturnPressesTheMainKeyOfAScreenThatWasNotUsedYet()
    {
        Root.TakesKeys = true;
        var clicks = new List<string>();
        Add<Button>("plain", 100, 400, 200, 100).Clicked += () => clicks.Add("plain");
        Press(Key.Return);
        Assert.Empty(clicks);

        var main = Add<Button>("main", 100, 100, 200, 100);
        main.Plastic = Plastic.Main;
        main.Clicked += () => clicks.Add("main");
        Click(700, 600);
        Press(Key.Return);
        Assert.Equal(["main"], clicks);

        // A name that is only proposed is replaced by the first letter, and Return goes on with it.
        var field = Add<TextField>("field", 400, 400, 400, 80);
        field.Suggest("Rusty");
        Click(600, 440);
        Press(Key.P);
        Type("Pat");
        Press(Key.Return);
        Assert.Equal(("Pat", 2), (field.Text, clicks.Count));
        field.Suggest("Rusty");
        Click(600, 440);
        Press(Key.Backspace);
        Assert.Equal("", field.Text);
    }

    [Fact]
    public void AGamepadLeavesATextFieldAndGoesBackButNotOut()
    {
        Root.TakesKeys = true;
        var clicks = 0;
        var field = Add<TextField>("field", 100, 400, 400, 80);
        var ok = Add<Button>("ok", 600, 400, 100, 100);
        (ok.LeadsBack, ok.LeadsOut) = (true, true);
        ok.Clicked += () => clicks++;
        Runtime.Canvases.FocusOn(field);
        var gamepad = Runtime.Devices.Connect(1);
        foreach (var control in new[] { GamepadControl.PadRight, GamepadControl.PadRight, GamepadControl.RightButton })
        {
            gamepad.Set(control, 1);
            Runtime.RunFrame(0);
            Assert.Equal(control == GamepadControl.RightButton, Runtime.Canvases.FindsNoWayBack);
            gamepad.Set(control, 0);
            Runtime.RunFrame(0);
        }

        Assert.Same(ok, Runtime.Canvases.Focus);
        Assert.Equal(DeviceKind.Gamepad, Runtime.Devices.InUse);
        Assert.Equal("RB", Runtime.Devices.NameOf(Key.Return, GamepadControl.RightShoulder));
    }

    [Fact]
    public void AGamepadThatLeansAgainstSomethingIsNotInUse()
    {
        Root.TakesKeys = true;
        Runtime.Devices.Connect(1).Set(GamepadControl.LeftStickX, 1);
        Runtime.RunFrame(0);
        Assert.Equal(DeviceKind.Gamepad, Runtime.Devices.InUse);
        Press(Key.Down);
        Runtime.RunFrame(0);
        Assert.Equal(DeviceKind.Keyboard, Runtime.Devices.InUse);
    }

    [Fact]
    public void TheWayOutIsTakenByKeyboardAndGamepad()
    {
        var clicks = 0;
        Press(Key.Escape);
        Assert.True(Runtime.Canvases.FindsNoWayBack);
        Add<Button>("play", 100, 100, 200, 100).Clicked += () => clicks += 100;
        var home = Add<Button>("home", 100, 400, 200, 100);
        home.LeadsBack = true;
        home.Clicked += () => clicks++;
        Press(Key.Escape);
        Assert.Equal((1, false), (clicks, Runtime.Canvases.FindsNoWayBack));

        // Who holds the key leaves one screen, not all.
        Runtime.Devices.Connect(1).Set(GamepadControl.View, 1);
        Runtime.RunFrame(0);
        Runtime.RunFrame(0);
        Assert.Equal(2, clicks);
    }

    private void Type(string text)
    {
        Runtime.Devices.Keyboard.Type(text);
        Runtime.RunFrame(0);
    }

    private void Hold(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Runtime.Devices.Keyboard.Press(key);
        }
    }

    private void Press(params Key[] keys)
    {
        foreach (var key in keys)
        {
            Runtime.Devices.Keyboard.Press(key);
            Runtime.Devices.Keyboard.Release(key);
            Runtime.RunFrame(0);
        }
    }
}
