using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>The picture of a key that does something, as the device in the player's hands calls it.</summary>
public sealed class KeyCap : Label
{
    private const float Rim = 2;
    private const float Lip = 7;
    private const float LetterWidth = 13;
    private const string Hold = "hold";
    private const float HoldWidth = 56;

    /// <summary>Without one, keyboards see nothing here.</summary>
    public Key key;

    /// <summary>Without one, gamepads see nothing here.</summary>
    public GamepadControl? control;

    /// <summary>Whether a short press does something else on a gamepad, which it then says.</summary>
    public bool isHeldOnPads;

    /// <summary>What fingers see, if the place itself takes a press.</summary>
    public string finger = "";

    /// <summary>Whether it is as wide as its word needs, and takes no room without one.</summary>
    public bool isTight;

    private (DeviceKind, int)? named;
    private float before;

    public KeyCap() => (Size, Align) = (22, TextAlign.Middle);

    protected override void OnUpdate()
    {
        var devices = Runtime.Current.Devices;
        if (named != (devices.InUse, devices.Gamepads.Count))
        {
            named = (devices.InUse, devices.Gamepads.Count);
            Text = devices.InUse switch
            {
                DeviceKind.Touch => finger,
                DeviceKind.Gamepad when control is null => "",
                DeviceKind.Keyboard when key == Key.None => "",
                _ => devices.NameOf(key, control ?? default),
            };
            before = isHeldOnPads && devices.InUse == DeviceKind.Gamepad ? HoldWidth : 0;
            if (isTight)
            {
                var width = Text.Length == 0 ? 0 : before + MathF.Max(Rect.Size.Y, (Text.Length * LetterWidth) + 20);
                Rect.SizeDelta = Rect.SizeDelta with { X = width };
            }
        }
    }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        if (Text.Length == 0)
        {
            return;
        }

        if (before > 0)
        {
            painter.Text(Hold, new Vector2(0, (box.Height - Lip + Rim) / 2), new TextStyle(Size, Weight), Palette.Paper);
            painter.Transform(Matrix3x2.CreateTranslation(before, 0));
            box = box with { Width = box.Width - before };
        }

        painter.Fill(box, 10, Palette.Ink);
        painter.Fill(new Box(Rim, Rim, box.Width - (2 * Rim), box.Height - Rim - Lip), 9, Palette.Paper);
        painter.Transform(Matrix3x2.CreateTranslation(0, -(Lip - Rim) / 2));
        base.Paint(painter, box);
    }
}
