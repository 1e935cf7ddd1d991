using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>The picture of a key that does something, as the device in the player's hands calls it. Fingers see nothing.</summary>
public sealed class KeyCap : Label
{
    private const float Rim = 2;
    private const float Lip = 7;
    private const float LetterWidth = 13;

    /// <summary>Without one, keyboards see nothing here.</summary>
    public Key key;

    /// <summary>Without one, gamepads see nothing here.</summary>
    public GamepadControl? control;

    /// <summary>Whether it is as wide as its word needs, and takes no room without one.</summary>
    public bool isTight;

    private (DeviceKind, int)? named;

    public KeyCap() => (Size, Align) = (22, TextAlign.Middle);

    protected override void OnUpdate()
    {
        var devices = Runtime.Current.Devices;
        if (named != (devices.InUse, devices.Gamepads.Count))
        {
            named = (devices.InUse, devices.Gamepads.Count);
            var isNamed = devices.InUse == DeviceKind.Gamepad ? control is not null : key != Key.None;
            Text = isNamed ? devices.NameOf(key, control ?? default) : "";
            if (isTight)
            {
                var width = Text.Length == 0 ? 0 : MathF.Max(Rect.Size.Y, (Text.Length * LetterWidth) + 20);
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

        painter.Fill(box, 10, Palette.Ink);
        painter.Fill(new Box(Rim, Rim, box.Width - (2 * Rim), box.Height - Rim - Lip), 9, Palette.Paper);
        painter.Transform(System.Numerics.Matrix3x2.CreateTranslation(0, -(Lip - Rim) / 2));
        base.Paint(painter, box);
    }
}
