using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Hides the parts of what hangs below it that stick out of its rectangle. Pointers don't find them either.</summary>
public sealed class ClipArea : Behaviour
{
    public float Radius { get; set; }
}
