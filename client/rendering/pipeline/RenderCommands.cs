using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>What a render pass can do. Everything happens at once, in the order of the calls.</summary>
public sealed class RenderCommands : IDisposable
{
    private static readonly int MainTexture = ShaderProperty.Of("_MainTex");
    private static readonly int ObjectToWorld = ShaderProperty.Of("_ObjectToWorld");

    private readonly ShaderValues globals = new();
    private readonly ShaderLibrary shaders;
    private readonly TemporaryTargets targets;
    private readonly MeshStore meshes;
    private readonly TextureStore textures;
    private readonly Material copy = new("blit") { State = RenderState.FullScreen };
    private ulong keywords;
    private ShaderVariant? variant;
    private Material? material;
    private int materialVersion;
    private ulong withoutKeywords;
    private Texture? cameraTexture;

    internal RenderCommands(GraphicsDevice device, Func<string, string?> openShader)
    {
        Device = device;
        shaders = new ShaderLibrary(device, openShader);
        targets = new TemporaryTargets(device);
        meshes = new MeshStore(device);
        textures = new TextureStore(device);
    }

    /// <summary>How long each pass took, when asked.</summary>
    public FrameProfile Profile { get; } = new();

    internal GraphicsDevice Device { get; }

    /// <summary>The switches that are on for all shaders.</summary>
    internal ulong Keywords => keywords;

    /// <summary>Puts what follows under a name in the profile, until the scope ends.</summary>
    public ProfileScope Scope(string name) => Profile.Measure(name, Device);

    public void SetGlobal(int property, float value) => SetGlobal(property, new Vector4(value, 0, 0, 0));

    public void SetGlobal(int property, Vector3 value) => SetGlobal(property, new Vector4(value, 0));

    public void SetGlobal(int property, Vector4 value)
    {
        globals.Set(property, value);
        variant = null;
    }

    public void SetGlobal(int property, ReadOnlySpan<Vector4> value)
    {
        globals.Set(property, value);
        variant = null;
    }

    public void SetGlobal(int property, in Matrix4x4 value) => SetGlobal(property, new ReadOnlySpan<Matrix4x4>(in value));

    public void SetGlobal(int property, ReadOnlySpan<Matrix4x4> value)
    {
        globals.Set(property, value);
        variant = null;
    }

    public void SetGlobal(int property, Texture? value)
    {
        globals.Set(property, value);
        variant = null;
    }

    public void SetGlobal(int property, TargetHandle value) => SetGlobal(property, Find(value));

    /// <summary>The global value as it is now; zero if nobody has set it.</summary>
    public Vector4 GetGlobal(string name) => globals[ShaderProperty.Of(name)]?.Vector ?? default;

    public Matrix4x4 GetGlobalMatrix(string name, int index = 0) =>
        globals[ShaderProperty.Of(name)] is { } value && index < value.Matrices.Length ? value.Matrices[index] : default;

    public void SetKeyword(ShaderKeyword keyword, bool on)
    {
        keywords = on ? keywords | keyword.Bit : keywords & ~keyword.Bit;
        variant = null;
    }

    public bool IsOn(ShaderKeyword keyword) => (keywords & keyword.Bit) != 0;

    /// <summary>Makes a texture exist under a name, for shaders too, until it is released.</summary>
    public void GetTemporary(TargetHandle name, in TextureDescription description) =>
        SetGlobal(name.Id, targets.Lend(name.Id, description));

    public void ReleaseTemporary(TargetHandle name)
    {
        targets.GiveBack(name.Id);
        if (!name.IsNone && name != TargetHandle.CameraTarget)
        {
            SetGlobal(name.Id, (Texture?)null);
        }
    }

    /// <summary>The texture behind a name; none for the window and for what doesn't exist.</summary>
    public Texture? Find(TargetHandle handle) => handle == TargetHandle.CameraTarget ? cameraTexture : targets.Find(handle.Id);

    /// <summary>A texture of the content; nothing if there is none of that key.</summary>
    public Texture? Texture(string key) => textures.Get(key);

    /// <summary>A texture that was made in the program; whoever asks for it disposes of it.</summary>
    public Texture Create(TextureData data) => textures.Create(data);

    /// <summary>Draws go there from now on, and to the whole of it.</summary>
    public void SetTarget(TargetHandle colour, TargetHandle depth = default, TargetHandle secondColour = default)
    {
        var depthTexture = depth == TargetHandle.CameraTarget ? null : Find(depth);
        if (depthTexture is not null && !depthTexture.IsDepth)
        {
            depthTexture = null;   // a colour texture can't hold depth: it counts as none
        }

        if (Find(colour) is { IsDepth: true } depthOnly)
        {
            Device.SetTarget(new RenderTarget(null, depthOnly));
            return;
        }

        Device.SetTarget(new RenderTarget(Find(colour), depthTexture, Find(secondColour)));
    }

    public void SetTarget(in RenderTarget target) => Device.SetTarget(target);

    public void Clear(Vector4? colour, bool depth) => Device.Clear(colour, depth);

    public void SetViewport(int x, int y, int width, int height) => Device.SetViewport(x, y, width, height);

    /// <summary>Draws a mesh, or a stretch of its corners.</summary>
    public void Draw(MeshData mesh, in Matrix4x4 place, Material surface, int first = 0, int count = int.MaxValue)
    {
        var shader = Use(surface, isFullScreen: false);
        shader.Set(ObjectToWorld, place);
        Device.Draw(meshes.Get(mesh), first, count);
    }

    /// <summary>Draws with the material in use.</summary>
    internal void DrawPart(MeshData mesh, int first, int count) => Device.Draw(meshes.Get(mesh), first, count);

    /// <summary>Draws vertices that are new in every frame, with the material in use.</summary>
    internal void DrawStream<T>(VertexLayout layout, ReadOnlySpan<T> vertices)
        where T : unmanaged
    {
        var mesh = meshes.GetStream(layout);
        mesh.Replace(vertices);
        Device.Draw(mesh);
    }

    /// <summary>Runs a material for each pixel of the target.</summary>
    public void DrawFullScreen(Material surface) => Blit((Texture?)null, surface);

    /// <summary>Draws a picture over the whole target, through a material or as it is.</summary>
    public void Blit(TargetHandle source, TargetHandle destination, Material? through = null)
    {
        SetTarget(destination);
        Blit(source, through);
    }

    /// <summary>Draws a picture over the whole of the current viewport.</summary>
    public void Blit(TargetHandle source, Material? through = null) => Blit(Find(source), through ?? copy);

    public void Dispose()
    {
        meshes.Dispose();
        textures.Dispose();
        targets.Dispose();
        shaders.Dispose();
    }

    /// <param name="surface">What the next draws look like.</param>
    /// <param name="isFullScreen">It is a pass over the picture, not a thing in the world.</param>
    /// <param name="without">Switches that are off for these draws, though on for all others.</param>
    internal ShaderVariant Use(Material surface, bool isFullScreen, ulong without = 0)
    {
        if (variant is null || material != surface || materialVersion != surface.Version || withoutKeywords != without)
        {
            withoutKeywords = without;
            material = surface;
            materialVersion = surface.Version;
            variant = shaders.Get(surface.Shader, (keywords & ~without) | surface.Keywords.Bit, isFullScreen);
            variant.Use(Device, globals);
            surface.Apply(Device, variant);
        }

        Device.Apply(surface.State);

        return variant;
    }

    /// <summary>Its shader is there and can be compiled.</summary>
    internal bool IsUsable(Material surface) => shaders.IsUsable(surface.Shader, keywords | surface.Keywords.Bit);

    internal void BeginCamera(Texture? target) => cameraTexture = target;

    internal void EndFrame()
    {
        variant = null;
        material = null;
        targets.EndFrame();
        meshes.EndFrame();
    }

    private void Blit(Texture? source, Material through)
    {
        SetGlobal(MainTexture, source);
        Use(through, isFullScreen: true);
        Device.DrawFullScreen();
    }
}
