using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Desktop;
using Zell.Engine.Maths;

namespace Zell.Clankers.Tests.Desktop;

[Collection(GraphicsTests.Name)]
[Trait("Needs", "Graphics")]
public sealed class GraphicsDeviceTests(GraphicsThread graphics)
{
    private const string FullScreen = """
        out vec2 vAt;
        void main() { vec2 p = vec2((gl_VertexID << 1) & 2, gl_VertexID & 2); vAt = p; gl_Position = vec4(p * 2.0 - 1.0, 0.5, 1.0); }
        """;

    private static ShaderProgram Shader(GraphicsDevice device, string fragment, params (string Name, string Text)[] others)
    {
        string? Open(string name) => name switch
        {
            "vertex" => FullScreen,
            "fragment" => fragment,
            _ => others.FirstOrDefault(other => other.Name == name).Text,
        };
        return device.CreateProgram(new ShaderText().Add("vertex", Open), new ShaderText().Add("fragment", Open));
    }

    private static (byte Red, byte Green, byte Blue) Centre(Picture picture) => picture[picture.Width / 2, picture.Height / 2];

    [Fact]
    public void TheFirstRowOfAPictureIsTheUpperOne() => graphics.Do(window =>
    {
        var device = window.Graphics;
        using var target = device.CreateTexture(new TextureDescription(8, 8, TextureFormat.Rgba8));
        using var shader = Shader(device, "in vec2 vAt; out vec4 o; void main() { o = vec4(step(0.5, vAt.yx), 0.0, 1.0); }");
        device.SetTarget(new RenderTarget(target));
        device.Apply(RenderState.FullScreen);
        device.Use(shader);
        device.DrawFullScreen();
        var picture = device.ReadPixels(target);
        Assert.Equal((255, 0, 0), picture[0, 0]);
        Assert.Equal((0, 255, 0), picture[7, 7]);
    });

    [Fact]
    public void ABrokenShaderNamesTheFileAndLineThatItsAuthorWrote() => graphics.Do(window =>
    {
        var main = "out vec4 o;\n#include \"light.glsl\"\nvoid main() { o = light() }";
        var brokenInMain = Assert.Throws<ShaderException>(() =>
            Shader(window.Graphics, main, ("light.glsl", "vec4 light() { return vec4(1.0); }")));
        Assert.Contains("fragment:3:", brokenInMain.Message);
        var brokenInside = Assert.Throws<ShaderException>(() =>
            Shader(window.Graphics, main.Replace("light() }", "light(); }"), ("light.glsl", "// light\nvec4 light() { return lamp; }")));
        Assert.Contains("light.glsl:2:", brokenInside.Message);
        var missing = Assert.Throws<ShaderException>(() => Shader(window.Graphics, main));
        Assert.Contains("fragment:2: there is no shader file \"light.glsl\"", missing.Message);
    });

    /// <summary>The canvas leaves samplers, programs and blending behind; a shadow map read after it must still compare.</summary>
    [Fact]
    public void TheCanvasDoesNotDisturbWhatIsDrawnAfterIt() => graphics.Do(window =>
    {
        var device = window.Graphics;
        using var target = device.CreateTexture(new TextureDescription(16, 16, TextureFormat.Rgba8));
        using var map = device.CreateTexture(new TextureDescription(16, 16, TextureFormat.Depth16) { Compares = true });
        using var shader = Shader(
            device, "uniform sampler2DShadow uMap; out vec4 o; void main() { o = vec4(texture(uMap, vec3(0.5, 0.5, 0.25))); }");
        using var canvas = new CanvasSurface(window);

        Picture Draw()
        {
            device.SetTarget(new RenderTarget(null, map));
            device.Clear(null, depth: true);
            device.SetTarget(new RenderTarget(target));
            device.Clear(Vector4.Zero, depth: false);
            device.Apply(RenderState.FullScreen);
            device.Use(shader);
            device.Bind(0, map);
            device.DrawFullScreen();
            return device.ReadPixels(target);
        }

        var before = Draw();
        for (var frame = 0; frame < 2; frame++)
        {
            canvas.Begin().Text("Clankers", new Vector2(10, 40), new TextStyle(30), Color.White.WithAlpha(0.5f));
            canvas.End();
        }

        Assert.Equal((255, 255, 255), Centre(before));
        Assert.Equal(before.Pixels, Draw().Pixels);
    });

    [Fact]
    public void ATargetWithSeveralSamplesIsAveragedWhenItIsRead() => graphics.Do(window =>
    {
        var device = window.Graphics;
        using var smooth = device.CreateTexture(new TextureDescription(9, 9, TextureFormat.Rgba8) { Samples = 4 });
        using var depth = device.CreateTexture(new TextureDescription(9, 9, TextureFormat.DepthStencil) { Samples = 4 });
        using var copy = device.CreateTexture(new TextureDescription(9, 9, TextureFormat.Rgba8));
        var layout = new VertexLayout(12, new VertexElement(0, VertexFormat.Float3, 0));
        Vector3[] corners = [new(-1, -1, 0), new(0, -1, 0), new(0, 1, 0), new(-1, -1, 0), new(0, 1, 0), new(-1, 1, 0)];
        using var half = device.CreateMesh<Vector3>(layout, corners, []);
        string Open(string name) => name;
        using var fill = device.CreateProgram(
            new ShaderText().Add("layout(location = 0) in vec3 aAt; void main() { gl_Position = vec4(aAt, 1.0); }", Open),
            new ShaderText().Add("out vec4 o; void main() { o = vec4(1.0); }", Open));
        using var read = Shader(device, "uniform sampler2D uFrom; in vec2 vAt; out vec4 o; void main() { o = texture(uFrom, vAt); }");

        device.SetTarget(new RenderTarget(smooth, depth));
        device.Clear(Vector4.Zero, depth: true);
        device.Apply(RenderState.Solid with { Culling = Culling.None });
        device.Use(fill);
        device.Draw(half);
        device.SetTarget(new RenderTarget(copy));
        device.Apply(RenderState.FullScreen);
        device.Use(read);
        device.Bind(0, smooth);
        device.DrawFullScreen();

        var picture = device.ReadPixels(copy);
        Assert.Equal(255, picture[1, 4].Red);
        Assert.InRange(picture[4, 4].Red, 60, 200);   // the edge runs through the middle of this pixel
        Assert.Equal(0, picture[7, 4].Red);
    });
}
