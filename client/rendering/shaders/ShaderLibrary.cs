using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>All shaders by name, and what takes the place of a broken one.</summary>
internal sealed class ShaderLibrary(GraphicsDevice device, Func<string, string?> open) : IDisposable
{
    /// <summary>In the program itself, so that there is something to see even without any content.</summary>
    private const string Missing = """
        #ifdef VERTEX
        layout(location = 0) in vec3 aPosition;
        uniform mat4 _ObjectToWorld, _WorldToClip;
        void main() { gl_Position = _WorldToClip * (_ObjectToWorld * vec4(aPosition, 1.0)); }
        #else
        layout(location = 0) out vec4 oColour;
        void main() { oColour = vec4(2.0, 0.0, 2.0, 1.0); }
        #endif
        """;

    /// <summary>Shows the picture that a broken pass got, in a magenta frame; all magenta if it got none, as the sky does.</summary>
    private const string MissingPass = """
        #ifdef VERTEX
        out vec2 vAt;
        void main() { vec2 p = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2); vAt = p; gl_Position = vec4(p * 2.0 - 1.0, 1.0, 1.0); }
        #else
        in vec2 vAt;
        uniform sampler2D _MainTex;
        out vec4 oColour;
        void main() {
            vec2 edge = abs(vAt - 0.5);
            vec3 light = texture(_MainTex, vAt).rgb;
            bool isMagenta = textureSize(_MainTex, 0).x <= 1 || max(edge.x, edge.y) > 0.49;
            oColour = vec4(isMagenta ? vec3(8.0, 0.0, 8.0) : sqrt(light / (light + 1.0)), 1.0);
        }
        #endif
        """;

    private readonly Dictionary<string, Shader> shaders = [];
    private readonly Shader missing = new(device, "missing.glsl", _ => Missing);
    private readonly Shader missingPass = new(device, "missing-pass.glsl", _ => MissingPass);

    public ShaderVariant Get(string name, ulong keywords, bool isFullScreen) =>
        Find(name).For(keywords) ?? (isFullScreen ? missingPass : missing).For(0)!;

    public bool IsUsable(string name, ulong keywords) => Find(name).For(keywords) is not null;

    public void Dispose()
    {
        foreach (var shader in shaders.Values)
        {
            shader.Dispose();
        }

        missing.Dispose();
        missingPass.Dispose();
    }

    private Shader Find(string name)
    {
        if (!shaders.TryGetValue(name, out var shader))
        {
            shaders[name] = shader = new Shader(device, $"{name}.glsl", open);
        }

        return shader;
    }
}
