using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>An effect that needs passes of its own over the picture.</summary>
internal abstract class PostEffect(params ReadOnlySpan<string> shaders)
{
    private readonly Material[] materials = [.. shaders.ToArray().Select(shader => new Material(shader) { State = RenderState.FullScreen })];

    /// <summary>Whether the camera wants it now.</summary>
    public abstract bool IsWanted(FrameData frame);

    /// <summary>A missing or broken shader costs the effect, not the picture.</summary>
    public bool CanDraw(RenderCommands commands)
    {
        foreach (var material in materials)
        {
            if (!commands.IsUsable(material))
            {
                return false;
            }
        }

        return true;
    }

    public abstract void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination);

    protected Material Shader(int number) => materials[number];

    /// <summary>With it shaders turn depth into metres: 1 / (x * depth + y).</summary>
    protected static Vector4 DepthParams(Camera camera) =>
        new(-(camera.Far - camera.Near) / (camera.Near * camera.Far), 1 / camera.Near, 0, 0);
}

/// <summary>A single pixel that is no number would spread over the whole picture with the first blur.</summary>
internal sealed class StopNaNEffect() : PostEffect("stop-nan")
{
    public override bool IsWanted(FrameData frame) => frame.Camera.StopsNaN;

    public override void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination) =>
        commands.Blit(source, destination, Shader(0));
}
