/*
 * Draws a button, in a tint if one was set, and hands its click to DoLater instead of calling it
 * here.
 */
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Debugging;

/// <summary>A button, and a step routine if its click gives one.</summary>
public sealed class CommandButtonUI(string textUI, Func<object?> OnBtnClicked) : CommandWidgetUI
{
    private Color? tint;

    /// <summary>
    /// Wraps the action so that it returns null, which stands for no step routine.
    /// </summary>
    public CommandButtonUI(string textUI, Action onClicked)
        : this(textUI, () =>
        {
            onClicked();
            return null;
        })
    {
    }

    public void SetTint(Color color) => tint = color;

    public override void Draw(ImmediateGui gui)
    {
        if (gui.Button(textUI, tint: tint))
        {
            DoLater(OnBtnClicked);
        }
    }
}
