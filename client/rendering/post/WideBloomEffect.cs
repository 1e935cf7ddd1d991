/*
 * Makes a wide glow by blurring the bright parts at ever smaller sizes and adding the sizes up
 * again. Draw filters the picture into Down[0], goes down level by level, comes back up through
 * the Up targets, and binds the result with its colour and lens dust as global shader values. The
 * develop draw of ClankersPostProcessPass reads them afterwards, so the caller must call Release
 * only after that draw.
 */
using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>A soft, wide glow as cameras have it, and the dust on the lens that it lights up. It takes the place of the game's own.</summary>
public sealed class Bloom : VolumeComponent
{
    /// <summary>How bright something must be to glow, on the screen's scale.</summary>
    public FloatParameter threshold = new(0.9f, 0);

    public FloatParameter intensity = new(0, 0);

    /// <summary>How far it spreads.</summary>
    public FloatParameter scatter = new(0.7f, 0, 1);

    /// <summary>Nothing counts as brighter.</summary>
    public FloatParameter clamp = new(65472, 0);

    public ColourParameter tint = new(Vector4.One);

    public TextureParameter dirtTexture = new("");

    public FloatParameter dirtIntensity = new(0, 0);

    public override bool IsActive() => intensity.Value > 0;
}

internal sealed class WideBloomEffect(string shader) : PostEffect(shader, "glow-blur", "glow-up")
{
    private const int MostLevels = 16;

    private static readonly TargetHandle[] Down = [.. Enumerable.Range(0, MostLevels).Select(i => new TargetHandle($"_BloomMipDown{i}"))];
    private static readonly TargetHandle[] Up = [.. Enumerable.Range(0, MostLevels).Select(i => new TargetHandle($"_BloomMipUp{i}"))];
    private static readonly int Threshold = ShaderProperty.Of("_Threshold");
    private static readonly int Clamp = ShaderProperty.Of("_Clamp");
    private static readonly int Scatter = ShaderProperty.Of("_Scatter");
    private static readonly int Direction = ShaderProperty.Of("_BlurDirection");
    private static readonly int LowMip = ShaderProperty.Of("_MainTexLowMip");
    private static readonly int Glow = ShaderProperty.Of("_Bloom_Texture");
    private static readonly int Colour = ShaderProperty.Of("_BloomColor");
    private static readonly int Dirt = ShaderProperty.Of("_LensDirt_Texture");
    private static readonly int DirtParams = ShaderProperty.Of("_LensDirt_Params");
    private static readonly ShaderKeyword HasDirt = ShaderKeyword.Of("_BLOOM_LQ_DIRT");

    /// <summary>
    /// The handle with the newest result on the way up; when Draw is done, it is the glow that was
    /// bound.
    /// </summary>
    private TargetHandle last;

    public override bool IsWanted(FrameData frame) => frame.Volumes.IsActive<Bloom>();

    /// <summary>The glow stays until <see cref="Release"/>; nothing is drawn into the picture itself.</summary>
    public override void Draw(RenderCommands commands, FrameData frame, in TextureDescription size, TargetHandle source, TargetHandle destination)
    {
        var bloom = frame.Volumes.Find<Bloom>()!;
        var (width, height) = (Math.Max(1, size.Width / 2), Math.Max(1, size.Height / 2));
        // A picture of 1920 by 1080 starts at 960 by 540; the logarithm of 960 is cut to 9, which
        // gives 8 levels. Tiny pictures still get one.
        var levels = Math.Clamp((int)MathF.Log2(Math.Max(width, height)) - 1, 1, MostLevels);
        // From the screen's scale to linear light, in which the picture is still kept: 0.9 becomes
        // about 0.79.
        var threshold = MathF.Pow(bloom.threshold, 2.2f);
        // The threshold comes with the values of a soft knee half as wide as itself, worked out
        // here once and not for each pixel. The lower bound keeps a threshold of 0 from dividing
        // by zero.
        commands.SetGlobal(Threshold, new Vector4(threshold, threshold / 2, threshold, 0.5f / MathF.Max(threshold, 1e-4f)));
        commands.SetGlobal(Clamp, bloom.clamp);
        // Keeps the mix between 0.05 and 0.95, so neither the finer nor the coarser level is lost
        // entirely; 0.7 becomes 0.68.
        commands.SetGlobal(Scatter, 0.05f + (0.9f * bloom.scatter));
        commands.GetTemporary(Down[0], new TextureDescription(width, height, TextureFormat.Rgba16F));
        commands.Blit(source, Down[0], Shader(0));
        for (var i = 1; i < levels; i++)
        {
            (width, height) = (Math.Max(1, width / 2), Math.Max(1, height / 2));
            var smaller = new TextureDescription(width, height, TextureFormat.Rgba16F);
            // On the way down Up[i] only holds the half-finished blur between the two directions;
            // the way up writes its real content later.
            commands.GetTemporary(Up[i], smaller);
            commands.GetTemporary(Down[i], smaller);
            commands.SetGlobal(Direction, new Vector4(1, 0, 0, 0));
            commands.Blit(Down[i - 1], Up[i], Shader(1));
            commands.SetGlobal(Direction, new Vector4(0, 1, 0, 0));
            commands.Blit(Up[i], Down[i], Shader(1));
        }

        // The smallest level starts the way up. With a single level the loop below doesn't run and
        // Down[0] itself is the glow.
        last = Down[levels - 1];
        for (var i = levels - 2; i >= 0; i--)
        {
            commands.SetGlobal(LowMip, last);
            commands.GetTemporary(Up[i], commands.Find(Down[i])!.Description);
            commands.Blit(Down[i], Up[i], Shader(2));
            last = Up[i];
        }

        commands.SetGlobal(Glow, last);
        var tint = bloom.tint.Value.AsVector3();
        // Dividing by its brightness leaves the tint to choose the hue and the intensity to choose
        // the strength. The lower bound lets a black tint give black instead of a division by
        // zero.
        commands.SetGlobal(Colour, tint / MathF.Max(Colours.Brightness(tint), 1e-4f) * bloom.intensity);
        SetDirt(commands, bloom, size);
    }

    /// <summary>
    /// Goes through all the handles because the number of levels of the last Draw isn't kept. The
    /// dirt keyword is global and would otherwise stay on for frames without this bloom.
    /// </summary>
    public void Release(RenderCommands commands)
    {
        commands.SetKeyword(HasDirt, false);
        for (var i = 0; i < MostLevels; i++)
        {
            commands.ReleaseTemporary(Down[i]);
            commands.ReleaseTemporary(Up[i]);
        }
    }

    /// <summary>The dust keeps its shape in windows of any shape.</summary>
    private static void SetDirt(RenderCommands commands, Bloom bloom, in TextureDescription size)
    {
        // Dust needs both a strength above 0 and a texture name; otherwise the keyword goes off
        // and nothing is loaded.
        var dirt = bloom.dirtIntensity > 0 && bloom.dirtTexture.Value.Length > 0 ? commands.Texture(bloom.dirtTexture) : null;
        commands.SetKeyword(HasDirt, dirt is not null);
        if (dirt is not null)
        {
            float own = dirt.Width / (float)dirt.Height, screen = size.Width / (float)size.Height;
            // Uses only the part of the texture that has the screen's shape. Dust of 16:9 on a 4:3
            // screen is wider, so 0.75 of its width is used; square dust on 16:9 uses 0.56 of its
            // height.
            var part = own > screen ? new Vector2(screen / own, 1) : new Vector2(1, own / screen);
            commands.SetGlobal(Dirt, dirt);
            commands.SetGlobal(DirtParams, new Vector4(part, bloom.dirtIntensity, 0));
        }
    }
}
