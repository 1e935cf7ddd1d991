using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Fades or locks an object of the interface with everything below it.</summary>
public sealed class CanvasGroup : Behaviour
{
    public float Alpha { get; set; } = 1;

    /// <summary>Whether the controls here can be used.</summary>
    public bool IsInteractable { get; set; } = true;

    /// <summary>Whether pointers stop here rather than at what lies behind.</summary>
    public bool BlocksPointers { get; set; } = true;
}
