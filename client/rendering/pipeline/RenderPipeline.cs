using System.Numerics;
using Zell.Engine;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Draws what all cameras see into the window, or into their own textures.</summary>
public sealed class RenderPipeline : IDisposable
{
    private static readonly int CameraPosition = ShaderProperty.Of("_CameraPosition");
    private static readonly int WorldToClip = ShaderProperty.Of("_WorldToClip");
    private static readonly int ClipToWorld = ShaderProperty.Of("_ClipToWorld");
    private static readonly int PictureSize = ShaderProperty.Of("_PictureSize");
    private static readonly int Time = ShaderProperty.Of("_Time");

    private readonly RenderCommands commands;
    private readonly Dictionary<RendererData, PipelineRenderer> renderers = [];
    private readonly List<Camera> order = [];
    private readonly FrameData frame = new();

    /// <param name="device">Draws.</param>
    /// <param name="settings">How.</param>
    /// <param name="openShader">Gives the text of a shader file by its name, such as "toy.glsl"; usually that of the content.</param>
    public RenderPipeline(GraphicsDevice device, PipelineSettings settings, Func<string, string?>? openShader = null)
    {
        Settings = settings;
        commands = new RenderCommands(device, openShader ?? ShaderFiles.Open);
    }

    /// <summary>Another one may take over between two frames.</summary>
    public PipelineSettings Settings { get; set; }

    public FrameProfile Profile => commands.Profile;

    internal RenderCommands Commands => commands;

    /// <summary>Draws a frame of the engine that runs on this thread.</summary>
    /// <param name="width">Of the window, in pixels. Without size, as while it is minimised, nothing is drawn.</param>
    /// <param name="height">Of the window.</param>
    public void Render(int width, int height)
    {
        if (width <= 0 || height <= 0)
        {
            return;
        }

        Profile.Clear();
        var world = RenderWorld.Current;
        world.BeginFrame(Runtime.Current);
        commands.SetGlobal(Time, (float)(Runtime.Current.Time.Now % 3600));
        Sort(world.Cameras);
        if (order.Count == 0)
        {
            commands.SetTarget(RenderTarget.Screen);
            commands.Clear(new Vector4(0, 0, 0, 1), depth: true);
        }

        foreach (var camera in order)
        {
            RenderStack(world, camera, width, height);
        }

        commands.EndFrame();
    }

    public void Dispose()
    {
        foreach (var renderer in renderers.Values)
        {
            renderer.Dispose();
        }

        commands.Dispose();
    }

    internal PipelineRenderer RendererOf(int index)
    {
        var data = Settings.Renderers[Math.Clamp(index, 0, Settings.Renderers.Count - 1)];
        if (renderers.TryGetValue(data, out var renderer) && renderer.BuiltFromVersion == data.Version)
        {
            return renderer;
        }

        renderer?.Dispose();
        foreach (var feature in data.Features)
        {
            feature.Create();
        }

        return renderers[data] = data.CreateRenderer(commands);
    }

    private static TextureDescription Describe(PipelineSettings settings, Camera camera, int width, int height)
    {
        var scale = camera.Target is null ? settings.RenderScale : 1;
        return new TextureDescription((int)(width * scale), (int)(height * scale), settings.ColourFormat)
        {
            Samples = settings.Samples,
        };
    }

    private void Sort(IReadOnlyList<Camera> cameras)
    {
        order.Clear();
        for (var i = 0; i < cameras.Count; i++)
        {
            if (!cameras[i].IsOverlay)
            {
                var at = order.Count;
                while (at > 0 && order[at - 1].Order > cameras[i].Order)
                {
                    at--;
                }

                order.Insert(at, cameras[i]);
            }
        }
    }

    private void RenderStack(RenderWorld world, Camera camera, int width, int height)
    {
        var last = camera;
        var anyPost = camera.PostProcessing;
        foreach (var overlay in camera.Stack)
        {
            if (overlay.IsRunning)
            {
                last = overlay;
                anyPost |= overlay.PostProcessing;
            }
        }

        (width, height) = camera.Target is { } target ? (target.Width, target.Height) : (width, height);
        var part = camera.Viewport;
        frame.PixelRect = ((int)(part.X * width), (int)(part.Y * height), (int)(part.Z * width), (int)(part.W * height));
        if (frame.PixelRect.Width <= 0 || frame.PixelRect.Height <= 0)
        {
            return;
        }

        frame.World = world;
        frame.Settings = Settings;
        frame.AnyPostProcessing = anyPost && Settings.PostProcessing;
        commands.BeginCamera(camera.Target);
        var renderer = RendererOf(camera.Renderer);
        Render(renderer, camera, camera, camera == last);
        foreach (var overlay in camera.Stack)
        {
            if (overlay.IsRunning)
            {
                Render(renderer, overlay, camera, overlay == last);
            }
        }

        renderer.Finish(commands);
    }

    private void Render(PipelineRenderer renderer, Camera camera, Camera bottom, bool isLast)
    {
        frame.Camera = camera;
        frame.IsLastOfStack = isLast;
        frame.PostProcessing = camera.PostProcessing && Settings.PostProcessing;
        frame.Description = Describe(Settings, bottom, frame.PixelRect.Width, frame.PixelRect.Height);
        frame.View = camera.View;
        frame.Projection = camera.Projection(frame.Aspect);
        frame.WorldToClip = frame.View * frame.Projection;
        frame.Position = camera.Transform.Position;
        frame.Forward = camera.Transform.Forward;
        frame.Volumes.Update(frame.World.Volumes, frame.Position, camera.VolumeLayerMask);
        frame.Lights.Collect(frame.World.Lights);
        frame.Culling.ShadowCasters = true;
        renderer.SetupCullingParameters(frame.Culling, frame);
        using (commands.Scope("Culling"))
        {
            frame.Seen.Find(frame);
        }

        Matrix4x4.Invert(frame.WorldToClip, out var back);
        commands.SetGlobal(CameraPosition, frame.Position);
        commands.SetGlobal(PictureSize, new Vector4(frame.Description.Width, frame.Description.Height, 0, 0));
        commands.SetGlobal(WorldToClip, frame.WorldToClip);
        commands.SetGlobal(ClipToWorld, back);
        renderer.Setup(commands, frame);
        renderer.SetupLights(commands, frame);
        renderer.Execute(commands, frame);
    }
}
