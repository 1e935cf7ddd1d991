using System.Numerics;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Rendering;

/// <summary>Draws the lines of developers over the finished world, all equally thin.</summary>
public sealed class DrawnDebugLines : RendererFeature
{
    private DrawDebugLinesPass? pass;

    public override void Create() => pass = new DrawDebugLinesPass();

    public override void AddPasses(PipelineRenderer renderer, FrameData frame)
    {
        var lines = Runtime.Current.DebugLines;
        lines.IsDrawn = true;
        if (!lines.Current.IsEmpty)
        {
            renderer.EnqueuePass(pass);
        }
    }
}

internal sealed class DrawDebugLinesPass() : RenderPass(RenderEvent.AfterTransparents)
{
    /// <summary>Half the width of a line, as a share of its distance.</summary>
    private const float HalfWidth = 0.0016f;

    /// <summary>Light of this strength is white on the screen.</summary>
    private const float Brightness = 4;

    private static readonly int ObjectToWorld = ShaderProperty.Of("_ObjectToWorld");

    private readonly SpriteBatch batch = new();
    private readonly Material hidden = Lines(Comparison.LessOrEqual);
    private readonly Material seen = Lines(Comparison.Always);

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        using var scope = commands.Scope("Debug lines");
        Draw(commands, frame, hidden, isHidden: true);
        Draw(commands, frame, seen, isHidden: false);
    }

    private static Material Lines(Comparison depth) => new("sprite") { State = Sprites.State with { Depth = depth } };

    private void Draw(RenderCommands commands, FrameData frame, Material material, bool isHidden)
    {
        batch.Clear();
        foreach (ref readonly var line in Runtime.Current.DebugLines.Current)
        {
            if (line.IsHidden == isHidden)
            {
                var distance = Vector3.Distance((line.From + line.To) / 2, frame.Position);
                var colour = new Vector3(line.Color.R, line.Color.G, line.Color.B);
                batch.AddBand(line.From, line.To, distance * HalfWidth, colour * colour * Brightness, line.Color.A);
            }
        }

        if (batch.Count > 0)
        {
            commands.Use(material, isFullScreen: false).Set(ObjectToWorld, Matrix4x4.Identity);
            commands.DrawStream(Sprites.Layout, batch.Build(frame.Position, frame.Forward, frame.Camera.Transform.Right));
        }
    }
}
