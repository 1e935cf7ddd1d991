using System.Runtime.InteropServices;
using Silk.NET.OpenGL;
using Zell.Engine.Diagnostics;

namespace Zell.Engine.Desktop;

/// <summary>
/// The graphics card: makes what lies in its memory, and draws. It remembers what is set, so that nothing is set twice,
/// and belongs to the thread that opened the window.
/// </summary>
public sealed unsafe partial class GraphicsDevice : IDisposable
{
    private static readonly string[] SoftwareDrivers = ["llvmpipe", "softpipe", "swiftshader", "software", "microsoft basic"];

    private readonly DebugProc? listener;   // kept here, or the collector takes it while the driver still calls it

    internal GraphicsDevice(GL gl, bool reportErrors)
    {
        Gl = gl;
        Name = gl.GetStringS(StringName.Renderer) ?? "";
        Version = $"OpenGL {gl.GetStringS(StringName.Version)}";
        if (reportErrors && gl.Context.TryGetProcAddress("glDebugMessageCallback", out _))
        {
            listener = OnMessage;
            gl.Enable(EnableCap.DebugOutput);
            gl.Enable(EnableCap.DebugOutputSynchronous);   // the report comes from inside the wrong call
            gl.DebugMessageCallback(listener, null);
        }

        IsSoftware = SoftwareDrivers.Any(name => Name.Contains(name, StringComparison.OrdinalIgnoreCase));
        if (IsSoftware)
        {
            DriverMemory.Keep();
        }

        emptyMesh = gl.GenVertexArray();
        ForgetState();
    }

    /// <summary>The graphics card as its driver calls it.</summary>
    public string Name { get; }

    /// <summary>The version of OpenGL, and of the driver.</summary>
    public string Version { get; }

    /// <summary>The version of its shaders' language, such as 33.</summary>
    public int ShaderLevel => 33;

    /// <summary>The processor draws, as there is no graphics card: what is beautiful and dear should be left out.</summary>
    public bool IsSoftware { get; }

    /// <summary>Wrong calls so far; counted only when the window was asked to report them.</summary>
    public int ErrorCount { get; private set; }

    /// <summary>Draws since the last frame was shown.</summary>
    public int DrawCalls { get; private set; }

    internal GL Gl { get; }

    public Texture CreateTexture(in TextureDescription description, ReadOnlySpan<byte> pixels = default) => new(this, description, pixels);

    public Mesh CreateMesh<T>(VertexLayout layout, ReadOnlySpan<T> vertices, ReadOnlySpan<uint> triangles)
        where T : unmanaged
        => new(this, layout, MemoryMarshal.AsBytes(vertices), triangles);

    /// <summary>A mesh whose vertices come later, with <see cref="Mesh.Replace{T}"/>.</summary>
    public Mesh CreateMesh(VertexLayout layout) => new(this, layout, [], []);

    /// <exception cref="ShaderException">The text is wrong; the message names file and line.</exception>
    public ShaderProgram CreateProgram(ShaderText vertex, ShaderText fragment) => new(this, vertex, fragment);

    /// <summary>Waits until everything is drawn: only for measuring.</summary>
    public void Finish() => Gl.Finish();

    /// <summary>Lets the drawing begin that was asked for so far.</summary>
    public void Flush() => Gl.Flush();

    public void Dispose()
    {
        foreach (var (_, framebuffer) in framebuffers)
        {
            Gl.DeleteFramebuffer(framebuffer);
        }

        framebuffers.Clear();
        foreach (var timer in timers)
        {
            Gl.DeleteQuery(timer);
        }

        Gl.DeleteVertexArray(emptyMesh);
        GC.KeepAlive(listener);
    }

    internal void EndFrame() => DrawCalls = 0;

    private void OnMessage(GLEnum source, GLEnum type, int id, GLEnum severity, int length, nint message, nint user)
    {
        if (type == GLEnum.DebugTypeError && source != GLEnum.DebugSourceShaderCompiler)   // who compiles a shader hears of it there
        {
            ErrorCount++;
            EngineLog.Error($"Graphics: {Marshal.PtrToStringUTF8(message, length)}");
        }
    }
}
