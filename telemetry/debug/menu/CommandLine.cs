using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;

namespace Zell.Debugging;

/// <summary>A line at the lower edge of the screen in which commands are written.</summary>
internal sealed class CommandLine
{
    private static readonly Vector2 Place = new(8, 8);
    private static readonly Vector2 Size = new(640, 44);

    private CanvasRoot? canvas;

    /// <summary>The place that it takes at the lower edge, in pixels.</summary>
    internal static float Height => (Size.Y + (2 * Place.Y)) * Runtime.Current.Canvases.ScaleFactor;

    internal void Open()
    {
        canvas = CanvasRoot.Create("Command line");
        canvas.Owner.MoveTo(Runtime.Current.Scenes.Lasting);
        canvas.Order = int.MaxValue;
        var field = RectTransform.Create("Line", canvas.Owner).PlaceAt(Vector2.Zero, Place, Size).Owner.Add<TextField>();
        (field.TextSize, field.Hint, field.IsKeptByReturn) = (20, "A command and its arguments, then Return", true);
        field.Ended += text =>
        {
            if (text.Length > 0 && Runtime.Current.Devices.Keyboard.WasPressed(Key.Return))
            {
                field.Text = "";
                DebugMembers.Current.ExecuteAndTell(text);
            }
        };
    }

    internal void Close()
    {
        canvas?.Owner.Destroy();
        canvas = null;
    }
}
