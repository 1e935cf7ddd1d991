using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Makes smaller and smaller pictures of what is bright, and adds them up on the way back.</summary>
internal sealed class BloomEffect(string shader) : PostEffect(shader, "sampling", "bloom-up")
{
    private const int MostLevels = 16;

    private static readonly TargetHandle[] Down = [.. Enumerable.Range(0, MostLevels).Select(i => new TargetHandle($"_BloomMipDown{i}"))];
    private static readonly TargetHandle[] Up = [.. Enumerable.Range(0, MostLevels).Select(i => new TargetHandle($"_BloomMipUp{i}"))];
    private static readonly int Threshold = ShaderProperty.Of("_Threshold");
    private static readonly int Clamp = ShaderProperty.Of("_Clamp");
    private static readonly int LowMip = ShaderProperty.Of("_MainTexLowMip");
    private static readonly int SampleScale = ShaderProperty.Of("_SampleScale");
    private static readonly int Glow = ShaderProperty.Of("_Bloom_Texture");
    private static readonly int Colour = ShaderProperty.Of("_BloomColor");

    /// <summary>The last draw reads the glow more often, so that its pixels don't show however small its picture is.</summary>
    private static readonly ShaderKeyword IsFine = ShaderKeyword.Of("_CK_BLOOM_HQ");

    private TargetHandle last;

    public override bool IsWanted(FrameData frame) => frame.Volumes.IsActive<ClankersBloom>();

    /// <summary>The glow stays until <see cref="Release"/>; nothing is drawn into the picture itself.</summary>
    public override void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination)
    {
        var bloom = frame.Volumes.Find<ClankersBloom>()!;
        var (width, height, levels, scale) = LevelsFor(bloom, size.Width, size.Height);
        var threshold = Colours.Linear(bloom.threshold);
        var knee = (threshold * bloom.softKnee) + 0.00001f;
        commands.SetGlobal(Threshold, new Vector4(threshold, threshold - knee, 2 * knee, 0.25f / knee));
        commands.SetGlobal(Clamp, bloom.clamp);
        commands.SetGlobal(SampleScale, scale);
        for (var i = 0; i < levels; i++)
        {
            commands.GetTemporary(Down[i], new TextureDescription(width, height, TextureFormat.Rgba16F));
            commands.Blit(i == 0 ? source : Down[i - 1], Down[i], Shader(i == 0 ? 0 : 1));
            (width, height) = (Math.Max(width / 2, 1), Math.Max(height / 2, 1));
        }

        last = Down[levels - 1];
        for (var i = levels - 2; i >= 0; i--)
        {
            commands.SetGlobal(LowMip, Down[i]);
            commands.GetTemporary(Up[i], commands.Find(Down[i])!.Description);
            commands.Blit(last, Up[i], Shader(2));
            commands.ReleaseTemporary(last);
            commands.ReleaseTemporary(Down[i]);
            last = Up[i];
        }

        commands.SetKeyword(IsFine, bloom.highQualityFiltering);
        commands.SetGlobal(Glow, last);
        var strength = MathF.Pow(2, bloom.intensity / 10) - 1;
        commands.SetGlobal(Colour, bloom.color.Value * strength);
    }

    public void Release(RenderCommands commands)
    {
        commands.SetKeyword(IsFine, false);
        commands.ReleaseTemporary(last);
    }

    internal static (int Width, int Height, int Levels, float SampleScale) LevelsFor(ClankersBloom bloom, int width, int height)
    {
        var stretch = 1 + (4 * MathF.Abs(bloom.anamorphicRatio));
        stretch = bloom.anamorphicRatio < 0 ? 1 / stretch : stretch;
        var smaller = 1 / MathF.Pow(2, bloom.undersamplingSteps);
        var (w, h) = (Math.Max(1, (int)(smaller * width / stretch)), Math.Max(1, (int)(stretch * smaller * height)));
        var size = MathF.Log2(Math.Max(w, h)) + bloom.diffusion - 10;
        var whole = (int)MathF.Floor(size);
        return (w, h, Math.Clamp(whole, 1, MostLevels), 0.5f + size - whole);
    }
}
