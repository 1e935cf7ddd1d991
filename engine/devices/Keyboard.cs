namespace Zell.Engine.Devices;

/// <summary>One thing that was typed: a key that went down or repeats, or the text that came of it.</summary>
/// <param name="Letter">What is printed on the key, for commands such as Ctrl and A.</param>
public readonly record struct Keystroke(Key Key, string Text = "", Key Letter = Key.None);

/// <summary>The keys, and what was typed in this frame. A key pressed and released within one frame is held for that frame.</summary>
public sealed class Keyboard
{
    private static readonly int KeyCount = Enum.GetValues<Key>().Length;

    private readonly bool[] held = new bool[KeyCount];
    private readonly bool[] pressed = new bool[KeyCount];
    private readonly bool[] released = new bool[KeyCount];
    private readonly List<Keystroke> strokes = [];

    /// <summary>What was typed in this frame, in order, keys that repeat included.</summary>
    public IReadOnlyList<Keystroke> Strokes => strokes;

    /// <summary>Asks the system which letter is printed on a key; it may not know.</summary>
    public Func<Key, string?> FindPrinted { get; set; } = static _ => null;

    public bool WasAnyPressed { get; private set; }

    /// <summary>Whether something waits for text: only then does the system make text of keys, and a phone show its keyboard.</summary>
    public bool WantsText { get; set; }

    public bool IsHeld(Key key) => held[(int)key] || pressed[(int)key];

    public bool WasPressed(Key key) => pressed[(int)key];

    /// <summary>As <see cref="WasPressed"/>, for a key that means something else at times: nobody after that learns of the press.</summary>
    public bool TakePress(Key key)
    {
        var wasPressed = pressed[(int)key];
        pressed[(int)key] = false;
        return wasPressed;
    }

    public bool WasReleased(Key key) => released[(int)key];

    /// <summary>Told by whoever watches the real keyboard.</summary>
    public void Press(Key key, bool isRepeat = false, Key letter = Key.None)
    {
        strokes.Add(new Keystroke(key, Letter: letter == Key.None ? key : letter));
        if (!isRepeat && !held[(int)key])
        {
            held[(int)key] = pressed[(int)key] = WasAnyPressed = true;
        }
    }

    public void Release(Key key)
    {
        released[(int)key] |= held[(int)key];
        held[(int)key] = false;
    }

    public void Type(string text) => strokes.Add(new Keystroke(Key.None, text));

    /// <summary>The window lost the keyboard, and will not hear of keys that go up.</summary>
    public void ReleaseAll()
    {
        for (var key = 0; key < KeyCount; key++)
        {
            Release((Key)key);
        }
    }

    internal void EndFrame()
    {
        Array.Clear(pressed);
        Array.Clear(released);
        strokes.Clear();
        WasAnyPressed = false;
    }
}
