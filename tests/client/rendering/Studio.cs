using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Rendering;

/// <summary>An engine with a camera and a small picture to look at. What goes wrong on the way is kept in <see cref="Errors"/>.</summary>
internal sealed class Studio : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly DesktopWindow window;
    private readonly Texture target;

    public Studio(DesktopWindow window, PipelineSettings? settings = null, Func<string, string?>? openShader = null)
    {
        this.window = window;
        EngineLog.WrittenOnThisThread += Keep;
        ModelFile.Register(runtime.Content);
        Pipeline = new RenderPipeline(window.Graphics, settings ?? new PipelineSettings(), openShader);
        target = window.Graphics.CreateTexture(new TextureDescription(160, 90, TextureFormat.Rgba8));
    }

    public RenderPipeline Pipeline { get; }

    public List<string> Errors { get; } = [];

    public PipelineSettings Settings => Pipeline.Settings;

    public ClankersRendererData Data => (ClankersRendererData)Settings.Renderers[0];

    public RenderCommands Commands => Pipeline.Commands;

    /// <summary>A ground of 40 m and the sun in the south, seen from above; a box of that size floats over the middle.</summary>
    public MeshRenderer BuildYard(float box = 2)
    {
        var sun = new SceneObject("Sun").Add<Light>();
        sun.Transform.Rotation = Engine.Maths.Rotation.LookRotation(new Vector3(0, -1, 0.5f), Vector3.UnitY);
        Block("Ground", new Vector3(0, -1, 0), new Vector3(40, 2, 40)).IsStanding = true;
        Showcase.Camera(new Vector3(0, 20, -0.1f), Vector3.Zero, 58).AntiAliasing = AntiAliasing.Shapes;
        return Block("Box", new Vector3(0, 3, 0), new Vector3(box));
    }

    public MeshRenderer Block(string name, Vector3 at, Vector3 size)
    {
        var block = new SceneObject(name).Add<MeshRenderer>();
        block.Transform.Position = at;
        block.Transform.LocalScale = size;
        block.Mesh = Models.MakeBlock(0xFFFFFFFF, 0);
        return block;
    }

    public Picture Draw()
    {
        RenderWorld.Current.MainCamera?.DrawTo(target);
        runtime.RunFrame(1 / 60f);
        Pipeline.Render(window.Width, window.Height);
        return window.Graphics.ReadPixels(target);
    }

    /// <summary>How bright the picture is at a place, from 0 to 1 along each side from the upper left corner.</summary>
    public static int Brightness(Picture picture, float x = 0.5f, float y = 0.5f)
    {
        var (red, green, blue) = picture[(int)(x * picture.Width), (int)(y * picture.Height)];
        return red + green + blue;
    }

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= Keep;
        target.Dispose();
        Pipeline.Dispose();
        runtime.Dispose();
    }

    private void Keep(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error)
        {
            Errors.Add(entry.Exception is null ? entry.Message : $"{entry.Message} {entry.Exception}");
        }
    }
}
