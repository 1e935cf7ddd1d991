using System.Numerics;
using System.Runtime.InteropServices;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Draws the flare of the sun when a camera sees it and nothing stands between.</summary>
public sealed class SpritesLensFlare : RendererFeature
{
    private LensFlarePass? lensFlarePass;

    public override void Create() => lensFlarePass = new LensFlarePass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame)
    {
        if (LensFlareManager.instance.LensFlare?.flare is not { } flare || frame.Lights.MainLight is not { } sun)
        {
            return;
        }

        var towards = -sun.Transform.Forward;
        var at = frame.Camera.ToPicture(frame.Position + (towards * frame.Camera.Far), frame.Aspect);
        if (at is not { X: >= 0 and <= 1, Y: >= 0 and <= 1 } || at.Z < frame.Camera.Near
            || frame.World.IsHidden?.Invoke(frame.Position, towards * frame.Camera.Far) is true)
        {
            return;
        }

        lensFlarePass!.Setup(frame, flare, at, sun.FinalColour);
        renderer.EnqueuePass(lensFlarePass);
    }
}

internal sealed class LensFlarePass() : RenderPass(RenderEvent.AfterTransparents)
{
    private const float UnitSize = 0.02f;

    private static readonly int FlareTexture = ShaderProperty.Of("_FlareTexture");
    private static readonly VertexLayout Layout = new(
        32, new VertexElement(0, VertexFormat.Float2, 0), new VertexElement(1, VertexFormat.Float2, 8), new VertexElement(2, VertexFormat.Float4, 16));

    private readonly Material flareMaterial = new("flare")
    {
        State = RenderState.FullScreen with { Blending = Blending.Cover },
    };

    private Corner[] corners = [];
    private ClankersFlare? flare;

    [StructLayout(LayoutKind.Sequential)]
    private record struct Corner(Vector2 Place, Vector2 InTexture, Vector4 Colour);

    /// <summary>Lays the spots on the line from the sun through the middle of the picture.</summary>
    public void Setup(FrameData frame, ClankersFlare asset, Vector3 sun, Vector3 sunColour)
    {
        if (flare != asset)
        {
            (flare, corners) = (asset, new Corner[asset.ElementsCount * 6]);
            for (var i = 0; i < asset.ElementsCount; i++)
            {
                Paint(corners.AsSpan(i * 6, 6), asset.GetElementAtIndex(i), asset.GetTextureRect(asset.GetElementAtIndex(i)), sunColour);
            }
        }

        var from = new Vector2((sun.X * 2) - 1, (sun.Y * 2) - 1);
        for (var i = 0; i < asset.ElementsCount; i++)
        {
            var element = asset.GetElementAtIndex(i);
            var half = new Vector2(element.size * UnitSize / frame.Aspect, element.size * UnitSize);
            for (var corner = 0; corner < 6; corner++)
            {
                corners[(i * 6) + corner].Place = (from * (1 - element.position)) + (half * ((Unit(corner) * 2) - Vector2.One));
            }
        }
    }

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("LensFlare");
        commands.SetGlobal(FlareTexture, commands.Texture(flare!.flareTexture));
        commands.Use(flareMaterial, isFullScreen: true);
        commands.DrawStream<Corner>(Layout, corners);
    }

    /// <summary>The corners of two triangles that cover a square.</summary>
    private static Vector2 Unit(int corner) => corner switch
    {
        0 => new Vector2(0, 0),
        1 or 3 => new Vector2(0, 1),
        2 or 4 => new Vector2(1, 0),
        _ => new Vector2(1, 1),
    };

    private static void Paint(Span<Corner> of, FlareElement element, Vector4 field, Vector3 sunColour)
    {
        for (var corner = 0; corner < of.Length; corner++)
        {
            var unit = Unit(corner);
            of[corner].InTexture = new Vector2(field.X + (field.Z * unit.X), field.Y + (field.W * unit.Y));
            of[corner].Colour = element.useLightColor ? element.color * new Vector4(sunColour, 1) : element.color;
        }
    }
}
