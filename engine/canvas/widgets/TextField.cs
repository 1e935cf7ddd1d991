using System.Numerics;
using Zell.Engine.Devices;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>A place to write one line in. Writing ends with Return, or when the player turns to something else.</summary>
public class TextField : Control
{
    private const float Margin = 24;
    private const double BlinkSeconds = 0.5;
    private const float LeastTextSize = 22;

    private static readonly Color Marked = Palette.Azure.WithAlpha(0.3f);

    private readonly TextLine hint = new();
    private string text = "";
    private int caret;
    private (string Text, int Caret, float Width, float Needed) measured;
    private TextStyle style;
    private float caretPlace;
    private float hidden;
    private float scroll;
    private float? pressedAt;
    private bool isMarked;
    private int focusedAt;

    /// <summary>The text became another one.</summary>
    public event Action<string>? Changed;

    /// <summary>The player has finished writing.</summary>
    public event Action<string>? Ended;

    /// <summary>The player turns to it.</summary>
    public event Action? Began;

    /// <summary>What is written; cut at the greatest length.</summary>
    public string Text
    {
        get => text;
        set
        {
            value = Cut(value, MaximumLength);
            caret = Math.Min(caret, value.Length);
            if (text != value)
            {
                text = value;
                Changed?.Invoke(value);
            }
        }
    }

    /// <summary>Shown while nothing is written.</summary>
    public string Hint { get; set; } = "";

    /// <summary>Whether the player goes on writing after Return, as in a list of commands. Else it leads on to the screen's main key.</summary>
    public bool IsKeptByReturn { get; set; }

    public int MaximumLength { get; set; } = int.MaxValue;

    public float TextSize { get; set; } = 36;

    /// <summary>Shows a text that the player may take as it is; the first letter that he types replaces it.</summary>
    public void Suggest(string suggestion)
    {
        Text = suggestion;
        MarkAll();
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);

        // The press that turns to the field takes nothing yet.
        isMarked &= focusedAt == Runtime.Current.Time.FrameCount;
        pressedAt = isMarked ? null : Rect.FromScreen(pointer.Position).X - Rect.Rect.X;
    }

    /// <summary>Arrow keys move in the text. A gamepad can't write, so it goes on to the next control.</summary>
    public override bool TakeArrow(Vector2 direction) =>
        Runtime.Current.Devices.Keyboard.WasPressed(Key.Left) || Runtime.Current.Devices.Keyboard.WasPressed(Key.Right);

    protected override void OnFocus(bool isFocused)
    {
        caret = text.Length;
        if (isFocused)
        {
            focusedAt = Runtime.Current.Time.FrameCount;
            Began?.Invoke();
        }
        else
        {
            Ended?.Invoke(text);
        }
    }

    protected override void OnUpdate()
    {
        base.OnUpdate();
        var keyboard = Runtime.Current.Devices.Keyboard;
        for (var i = 0; i < keyboard.Strokes.Count && IsFocused; i++)
        {
            var stroke = keyboard.Strokes[i];
            if (stroke.Text.Length > 0)
            {
                Insert(stroke.Text);
            }
            else
            {
                var isCommand = IsCommand(keyboard);
                Edit(isCommand ? stroke.Letter : stroke.Key, isCommand);
            }
        }
    }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var border = IsFocused ? 5 : 3;
        painter.Fill(box, 14, Color.White);
        painter.Outline(box, 14, border, IsFocused ? Palette.AzureDeep : Palette.QuietOnPaper);
        if (text.Length == 0 && !IsFocused)
        {
            var quiet = new TextStyle(TextSize, FontWeight.Medium);
            var start = new Vector2(Margin, box.Centre.Y);
            hint.Paint(painter, Hint, start, quiet, Palette.QuietOnPaper, TextAlign.Start, box.Width - (2 * Margin));
            return;
        }

        FollowPress(painter);
        PlaceCaret(painter, box.Width - (2 * Margin));
        painter.Clip(new Box(Margin - 4, 0, box.Width - (2 * Margin) + 8, box.Height));
        if (IsFocused && isMarked)
        {
            painter.Fill(new Box(Margin - 4 - scroll, box.Centre.Y - (TextSize * 0.7f), caretPlace + 8, TextSize * 1.4f), 6, Marked);
        }

        painter.Text(text, new Vector2(Margin - scroll, box.Centre.Y), style, Palette.Ink);
        if (IsFocused && !isMarked && Runtime.Current.Time.RealTimeSinceStart % (2 * BlinkSeconds) < BlinkSeconds)
        {
            painter.Fill(new Box(Margin + caretPlace - scroll, box.Centre.Y - (TextSize * 0.6f), 4, TextSize * 1.2f), 2, Palette.AzureDeep);
        }
    }

    /// <summary>The caret goes between the two letters that were pressed; only what draws them knows where that is.</summary>
    private void FollowPress(ICanvasPainter painter)
    {
        if (pressedAt is not { } place)
        {
            return;
        }

        var (pressed, before) = (place - Margin + scroll, 0f);
        (caret, pressedAt) = (0, null);
        while (caret < text.Length)
        {
            var next = Step(1);
            var after = painter.Measure(text[..next], style);
            if (pressed < (before + after) / 2)
            {
                break;
            }

            (caret, before) = (next, after);
        }
    }

    /// <summary>Writes smaller when the text gets too long; after that it moves the text so far that the caret can be seen.</summary>
    private void PlaceCaret(ICanvasPainter painter, float width)
    {
        // Letters that the game's font lacks get their width a little later.
        var usual = new TextStyle(TextSize, FontWeight.SemiBold);
        var needed = painter.Measure(text, usual);
        if (measured != (text, caret, width, needed))
        {
            measured = (text, caret, width, needed);
            var size = TextSize * width / MathF.Max(needed, 1);
            style = usual with { Size = Math.Clamp(size, MathF.Min(LeastTextSize, TextSize), TextSize) };
            caretPlace = caret == 0 ? 0 : painter.Measure(text[..caret], style);
            hidden = Math.Max(0, painter.Measure(text, style) - width);
        }

        // No further than its end either: a shorter text comes back in.
        scroll = Math.Min(Math.Clamp(scroll, Math.Max(0, caretPlace - width), caretPlace), hidden);
    }

    /// <summary>Writes at the caret, as much as there is room for.</summary>
    private void Insert(string typed)
    {
        typed = string.Concat(typed.Where(letter => !char.IsControl(letter)));
        if (typed.Length == 0)
        {
            return;
        }

        var (before, after) = isMarked ? ("", "") : (text[..caret], text[caret..]);
        isMarked = false;
        typed = Cut(typed, MaximumLength - before.Length - after.Length);
        Text = before + typed + after;
        caret = Math.Min(before.Length + typed.Length, text.Length);
    }

    /// <summary>The key for more letters on many keyboards, AltGr, can come as Ctrl and Alt: it writes, and commands nothing.</summary>
    private static bool IsCommand(Keyboard keyboard) =>
        (keyboard.IsHeld(Key.LeftControl) || keyboard.IsHeld(Key.RightControl) || keyboard.IsHeld(Key.LeftCommand) || keyboard.IsHeld(Key.RightCommand))
        && !keyboard.IsHeld(Key.RightAlt);

    private void MarkAll() => (caret, isMarked) = (text.Length, text.Length > 0);

    private void Edit(Key key, bool isCommand)
    {
        if (isMarked && key is (Key.Backspace or Key.Delete))
        {
            (isMarked, Text) = (false, "");
            return;
        }

        // Who moves in a marked text has taken it. A letter comes as its key first.
        isMarked &= key is not (Key.Left or Key.Right or Key.Home or Key.End);
        switch (key)
        {
            case Key.Backspace when caret > 0:
                Remove(Step(-1), caret);
                break;
            case Key.Delete when caret < text.Length:
                Remove(caret, Step(1));
                break;
            case Key.Left:
                caret = Step(-1);
                break;
            case Key.Right:
                caret = Step(1);
                break;
            case Key.Home:
                caret = 0;
                break;
            case Key.End:
                caret = text.Length;
                break;
            case Key.Return when IsKeptByReturn:
                Ended?.Invoke(text);
                break;
            case Key.Return:
                Runtime.Current.Canvases.FocusOn(null);
                Runtime.Current.Canvases.PressMain();
                break;
            case Key.Escape:
                Runtime.Current.Canvases.FocusOn(null);
                break;
            case Key.A when isCommand:
                MarkAll();
                break;
            case Key.C when isCommand:
                Runtime.Current.Devices.Clipboard.Text = text;
                break;
            case Key.V when isCommand:
                Insert(Runtime.Current.Devices.Clipboard.Text);
                break;
        }
    }

    private void Remove(int from, int to)
    {
        caret = from;
        Text = text.Remove(from, to - from);
    }

    /// <summary>The beginning of a text, without half a letter at its end.</summary>
    private static string Cut(string text, int length) =>
        text.Length <= length ? text : length <= 0 ? "" : text[..(char.IsHighSurrogate(text[length - 1]) ? length - 1 : length)];

    /// <summary>The place one letter on; some letters take two characters.</summary>
    private int Step(int direction)
    {
        var place = Math.Clamp(caret + direction, 0, text.Length);
        return place > 0 && place < text.Length && char.IsLowSurrogate(text[place]) ? place + direction : place;
    }
}
