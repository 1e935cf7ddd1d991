using System.Numerics;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Rendering;

/// <summary>Draws what the camera sees of one queue and some layers.</summary>
public class DrawObjectsPass(string name, RenderEvent when, RenderQueue queue, int layerMask, StencilState stencil = default)
    : RenderPass(when)
{
    /// <summary>
    /// Where the processor draws, pixels wait for a flush: without any, all its threads but one would idle while that one
    /// works through the triangles.
    /// </summary>
    private const int CornersToFlush = 30_000;

    private static readonly int ObjectToWorld = ShaderProperty.Of("_ObjectToWorld");
    private static readonly int BodyColour = ShaderProperty.Of("_BodyColour");
    private static readonly int AccentColour = ShaderProperty.Of("_AccentColour");
    private static readonly int TeamColour = ShaderProperty.Of("_TeamColour");
    private static readonly int Flash = ShaderProperty.Of("_Flash");
    private static readonly int Fade = ShaderProperty.Of("_Fade");
    private static readonly int Sight = ShaderProperty.Of("_Sight");
    private static readonly int IsGround = ShaderProperty.Of("_IsGround");

    private readonly FrameSection section = Runtime.Current.Sections.Add("RenderLoop.Draw");

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var measurement = section.Measure();
        using var scope = commands.Scope(name);
        var items = queue == RenderQueue.Opaque ? frame.Seen.Opaque : frame.Seen.Transparent;
        MeshRenderer? last = null;
        ShaderVariant? lastShader = null;
        var waiting = 0;
        foreach (ref readonly var item in items)
        {
            if ((1 << item.Renderer.Owner.Layer & layerMask) == 0)
            {
                continue;
            }

            var surface = item.Renderer.Surface;
            if ((item.Fade > 0 || item.Clearing > 0) && surface.Shader == Materials.Toy.Shader)
            {
                surface = surface == Materials.SwayingToy ? Materials.FadingSwayingToy : Materials.FadingToy;
            }

            var shader = commands.Use(surface, isFullScreen: false, surface == Materials.Skyline ? 0 : item.Needless);
            if (stencil.IsOn)
            {
                commands.Device.Apply(surface.State with { Stencil = stencil });
            }

            if (item.Renderer != last || shader != lastShader)
            {
                (last, lastShader) = (item.Renderer, shader);
                SetValues(shader, item.Renderer);
                shader.Set(Fade, new Vector4(item.Fade));
                shader.Set(Sight, new Vector4(frame.Camera.Subject ?? Vector3.Zero, item.Clearing));
            }

            commands.DrawPart(item.Renderer.Mesh!, item.First, item.Count);
            waiting += item.Count;
            if (waiting > CornersToFlush && commands.Device.IsSoftware)
            {
                waiting = 0;
                commands.Device.Flush();
            }
        }
    }

    private static void SetValues(ShaderVariant shader, MeshRenderer renderer)
    {
        shader.Set(ObjectToWorld, renderer.Transform.LocalToWorld);
        shader.Set(BodyColour, new Vector4(renderer.Colours.Body, 1));
        shader.Set(AccentColour, new Vector4(renderer.Colours.Accent, 1));
        shader.Set(TeamColour, new Vector4(renderer.Colours.Team, 1));
        shader.Set(Flash, new Vector4(renderer.Flash));
        shader.Set(IsGround, new Vector4(renderer.IsStanding ? 1 : 0));
    }
}
