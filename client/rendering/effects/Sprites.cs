/*
 * Turns the sprites collected in the world into triangles and draws them in one pass. Create has
 * to run first, since it makes the pass that AddPasses enqueues, and a frame without sprites
 * enqueues none. The triangles are built only when the pass executes, for the camera of that
 * frame.
 */
using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Draws the sprites of the frame over what stands behind them.</summary>
public sealed class Sprites : RendererFeature
{
    /// <summary>
    /// Mirrors SpriteCorner: 12 bytes of place, 16 of picture and 16 of colour make its 44. Change
    /// both together.
    /// </summary>
    internal static readonly VertexLayout Layout = new(
        SpriteCorner.Size,
        new VertexElement(0, VertexFormat.Float3, 0),
        new VertexElement(1, VertexFormat.Float4, 12),
        new VertexElement(2, VertexFormat.Float4, 28));

    /// <summary>
    /// Without depth writes, overlapping sprites don't cut each other off; their order comes from
    /// the sorting in Build.
    /// </summary>
    internal static readonly RenderState State = new() { Blending = Blending.Cover, WritesDepth = false, Culling = Culling.None };

    private DrawSpritesPass? pass;

    public override void Create() => pass = new DrawSpritesPass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame)
    {
        if (frame.World.Sprites.Count > 0)
        {
            renderer.EnqueuePass(pass);
        }
    }
}

internal sealed class DrawSpritesPass() : RenderPass(RenderEvent.BeforeTransparents + 1)
{
    private static readonly int ObjectToWorld = ShaderProperty.Of("_ObjectToWorld");

    private readonly Material material = new("sprite") { State = Sprites.State };

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("Sprites");
        commands.Use(material, isFullScreen: false).Set(ObjectToWorld, Matrix4x4.Identity);   // its stand-in wants to know where
        commands.DrawStream(Sprites.Layout, frame.World.Sprites.Build(frame.Position, frame.Forward, frame.Camera.Transform.Right, frame.Camera.Subject));
    }
}
