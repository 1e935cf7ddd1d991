using System.Numerics;
using Zell.Engine.Devices;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>
/// Menus for developers, written down anew in every frame: <c>if (gui.Button("Restart")) Restart();</c>. They lie over everything
/// else. Things stand below each other, or side by side in a row.
/// </summary>
public sealed class ImmediateGui
{
    private const float LineHeight = 22;
    private const float Padding = 6;
    private const float Gap = 4;

    private static readonly TextStyle Style = new(14, FontWeight.SemiBold);
    private static readonly Color Back = Color.Black.WithAlpha(0.8f);
    private static readonly Color Face = Color.Hex(0x4A5068);

    private readonly InputDevices devices;
    private readonly Stack<ImmediateGroup> open = [];
    private readonly List<Vector2> boxSizes = [];
    private readonly List<Box> covered = [];
    private ICanvasPainter painter = null!;
    private Matrix3x2 toUnits;
    private int boxes;
    private int sliders;
    private int held = -1;
    private float lowest;

    internal ImmediateGui(InputDevices devices) => this.devices = devices;

    /// <summary>Raised once a frame. Each listener begins with <see cref="MoveTo"/>.</summary>
    public event Action<ImmediateGui>? Drawing;

    private Touch? Finger => devices.Touches.Count > 0 ? devices.Touches[0] : null;

    private bool IsPress => Finger is { Phase: TouchPhase.Began };

    private Vector2 PointerPixel => FromUpperLeft(Finger?.Position ?? devices.Mouse.Position);

    private Vector2 Pointer => Vector2.Transform(PointerPixel, toUnits);

    /// <summary>
    /// Says where the next things go, in pixels from the upper left corner of the screen, and how many pixels a unit has.
    /// </summary>
    public void MoveTo(Vector2 position, float unit = 1)
    {
        var toScreen = Matrix3x2.CreateScale(unit) * Matrix3x2.CreateTranslation(position);
        Matrix3x2.Invert(toScreen, out toUnits);
        painter.Restore();
        painter.Save();
        painter.Transform(toScreen);
        open.Clear();
        open.Push(new ImmediateGroup(default, isRow: false));
        lowest = devices.Display.Height;
    }

    /// <summary>What would be lower than so many pixels from the upper edge is neither seen nor pressed, until <see cref="MoveTo"/>.</summary>
    public void EndAt(float bottom)
    {
        lowest = bottom;
        var from = Vector2.Transform(default, toUnits);
        var size = Vector2.Transform(new Vector2(devices.Display.Width, bottom), toUnits) - from;
        painter.Clip(new Box(from.X, from.Y, size.X, size.Y));
    }

    public void BeginRow() => open.Push(new ImmediateGroup(open.Peek().Next, isRow: true));

    public void BeginColumn() => open.Push(new ImmediateGroup(open.Peek().Next, isRow: false));

    /// <summary>Begins a column on a dark box. The box is as large as in the last frame, since only the end tells its size.</summary>
    public void BeginBox()
    {
        var box = boxes++;
        if (box == boxSizes.Count)
        {
            boxSizes.Add(default);
        }

        var start = open.Peek().Next;
        var area = new Box(start.X, start.Y, boxSizes[box].X, boxSizes[box].Y);
        painter.Fill(area, 4, Back);
        Cover(area);
        open.Push(new ImmediateGroup(start + new Vector2(Padding), isRow: false) { Box = box });
    }

    /// <summary>Ends the row, column or box that was begun last, and gives its size in units.</summary>
    public Vector2 End()
    {
        var group = open.Pop();
        var size = group.Size;
        if (group.Box is { } box)
        {
            size += new Vector2(2 * Padding);
            boxSizes[box] = size;
        }

        open.Peek().Add(size, Gap);
        return size;
    }

    public void Label(string text)
    {
        var place = Take(painter.Measure(text, Style));
        painter.Text(text, place.Centre with { X = place.X }, Style, Color.White);
    }

    /// <summary>A key; true in the frame in which it is pressed. Without a width it is as wide as its text.</summary>
    public bool Button(string text, float width = 0, Color? tint = null)
    {
        var place = Take(width > 0 ? width : painter.Measure(text, Style) + (2 * Padding));
        var isOver = IsOver(place);
        Cover(place);
        var face = tint ?? Face;
        painter.Fill(place, 4, isOver ? Color.Lerp(face, Color.White, 0.25f) : face);
        painter.Text(text, place.Centre with { X = place.X + Padding }, Style, Color.White);
        return isOver && IsPress;
    }

    /// <summary>A number that is dragged between two others; gives the new one.</summary>
    public float Slider(float value, float minimum, float maximum, float width = 160)
    {
        var place = Take(width);
        var slider = sliders++;
        Cover(place);
        if (IsPress && IsOver(place))
        {
            held = slider;
        }

        if (held == slider)
        {
            value = Scalar.Remap(Pointer.X, place.X, place.Right, minimum, maximum);
            held = Finger is null or { IsOver: true } ? -1 : held;
        }

        value = Scalar.Clamp(value, minimum, maximum);
        painter.Fill(new Box(place.X, place.Centre.Y - 2, place.Width, 4), 2, Face);
        var knob = place.X + (place.Width * Scalar.InverseLerp(minimum, maximum, value));
        painter.Slice(place.Centre with { X = knob }, 7, 0, 360, Color.White);
        return value;
    }

    internal void Paint(ICanvasPainter painter)
    {
        this.painter = painter;
        covered.Clear();
        (boxes, sliders) = (0, 0);
        if (Drawing is not null)
        {
            painter.Save();
            MoveTo(default);
            Drawing(this);
            painter.Restore();
        }
    }

    /// <summary>Whether a menu lies at that pixel, y up: a click there is not meant for the game.</summary>
    internal bool Covers(Vector2 pixel)
    {
        var point = FromUpperLeft(pixel);
        foreach (var area in covered)
        {
            if (area.Contains(point))
            {
                return true;
            }
        }

        return false;
    }

    private Vector2 FromUpperLeft(Vector2 pixel) => pixel with { Y = devices.Display.Height - pixel.Y };

    private bool IsOver(in Box place) => place.Contains(Pointer) && PointerPixel.Y < lowest;

    private Box Take(float width)
    {
        var start = open.Peek().Next;
        open.Peek().Add(new Vector2(width, LineHeight), Gap);
        return new Box(start.X, start.Y, width, LineHeight);
    }

    private void Cover(in Box place)
    {
        Matrix3x2.Invert(toUnits, out var toScreen);
        var from = Vector2.Transform(new Vector2(place.X, place.Y), toScreen);
        var to = Vector2.Transform(new Vector2(place.Right, place.Bottom), toScreen);
        covered.Add(new Box(from.X, from.Y, to.X - from.X, MathF.Min(to.Y, lowest) - from.Y));
    }
}
