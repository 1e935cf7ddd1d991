using Zell.Engine.Canvas;

namespace Zell.Debugging;

/// <summary>Tells how a command is written that needs arguments.</summary>
internal sealed class CommandTextUI(string help) : CommandWidgetUI
{
    public override void Draw(ImmediateGui gui) => gui.Label(help);
}
