namespace Zell.Engine.Desktop;

/// <summary>What is drawn into: up to two colour textures and a depth texture. Without any it is the window itself.</summary>
public readonly record struct RenderTarget(Texture? Colour, Texture? Depth = null, Texture? SecondColour = null)
{
    public static readonly RenderTarget Screen;

    public bool IsScreen => Colour is null && Depth is null;
}
