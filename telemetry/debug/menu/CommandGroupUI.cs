using Zell.Engine.Canvas;

namespace Zell.Debugging;

/// <summary>A heading that shows and hides what is below it.</summary>
public sealed class CommandGroupUI(string labelText, bool expanded) : CommandWidgetUI
{
    private const string CaretOpen = "-";
    private const string CaretClosed = "+";

    /// <summary>How wide it was when it was last drawn.</summary>
    public float Width { get; private set; }

    public List<CommandWidgetUI> children { get; } = [];

    public bool expanded { get; private set; } = expanded;

    public void OnGroupToggle() => expanded = !expanded;

    public override void Draw(ImmediateGui gui)
    {
        gui.BeginColumn();
        if (gui.Button($"{(expanded ? CaretOpen : CaretClosed)} {labelText}"))
        {
            OnGroupToggle();
        }

        for (var i = 0; i < children.Count && expanded; i++)
        {
            if (children[i].IsVisible())
            {
                children[i].Draw(gui);
            }
        }

        Width = gui.End().X;
    }
}
