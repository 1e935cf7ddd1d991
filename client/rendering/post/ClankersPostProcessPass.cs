using System.Numerics;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>Develops the picture: from light to what a screen can show, with the glow around bright things.</summary>
public sealed class ClankersPostProcessPass(RenderEvent when, ClankersPostProcessData data) : RenderPass(when)
{
    private const int BloomDownsampling = 4;

    private static readonly TargetHandle[] Glow = [new("_BloomMipDown0"), new("_BloomMipUp0")];
    private static readonly int BloomTexture = ShaderProperty.Of("_Bloom_Texture");
    private static readonly int BlurStep = ShaderProperty.Of("_BlurStep");
    private static readonly int Bloom = ShaderProperty.Of("_Bloom");
    private static readonly int Grading = ShaderProperty.Of("_Grading");
    private static readonly ShaderKeyword SmoothEdges = ShaderKeyword.Of("SMOOTH_EDGES");

    private readonly Material bright = new(data.clankersShaders.bloomPS) { State = RenderState.FullScreen };
    private readonly Material blur = new("blur") { State = RenderState.FullScreen };
    private readonly Material develop = new(data.clankersShaders.uberPostPS) { State = RenderState.FullScreen };
    private readonly Material smooth = new("smooth-edges") { State = RenderState.FullScreen };
    private TextureDescription descriptor;
    private TargetHandle source;
    private TargetHandle destination;
    private bool isFinalPass;
    private bool writesBrightness;

    /// <param name="description">Of the picture so far.</param>
    /// <param name="from">The picture so far.</param>
    /// <param name="to">Where the developed one goes.</param>
    /// <param name="depth">How far everything in it is.</param>
    /// <param name="internalLut">A table of colours, if the pipeline has made one.</param>
    /// <param name="hasFinalPass">Another pass follows and does what must come last.</param>
    /// <param name="enableSRGBConversion">The result goes straight to the screen.</param>
    public void Setup(
        in TextureDescription description, TargetHandle from, TargetHandle to, TargetHandle depth, TargetHandle internalLut,
        bool hasFinalPass, bool enableSRGBConversion) =>
        (descriptor, source, destination, isFinalPass, writesBrightness) = (description, from, to, false, hasFinalPass);

    public void SetupFinalPass(TargetHandle from) => (source, destination, isFinalPass) = (from, TargetHandle.CameraTarget, true);

    public override void Configure(RenderCommands commands, in TextureDescription description)
    {
        if (destination != TargetHandle.CameraTarget)
        {
            commands.GetTemporary(destination, description with { Format = TextureFormat.Rgba8, Samples = 1 });
        }

        ConfigureTarget(TargetHandle.None);
    }

    public override void Execute(RenderCommands commands, FrameData frame)
    {
        if (isFinalPass)
        {
            using var final = commands.Scope("Smooth Edges");
            Draw(commands, frame, smooth);
            return;
        }

        var look = frame.World.Surroundings;
        using (commands.Scope("Bloom"))
        {
            DrawBloom(commands, look);
        }

        using var scope = commands.Scope("Develop");
        commands.SetGlobal(BloomTexture, Glow[0]);
        commands.SetGlobal(Bloom, look.Bloom);
        commands.SetGlobal(Grading, new Vector4(look.Saturation, look.Contrast, look.Vignette, writesBrightness ? 0 : 1));
        commands.SetKeyword(SmoothEdges, frame.Camera.AntiAliasing == AntiAliasing.Shapes && descriptor.Samples == 1);
        Draw(commands, frame, develop);
        commands.ReleaseTemporary(Glow[0]);
    }

    private void Draw(RenderCommands commands, FrameData frame, Material through)
    {
        commands.SetTarget(destination);
        if (destination == TargetHandle.CameraTarget)
        {
            var (x, y, width, height) = frame.PixelRect;
            commands.SetViewport(x, y, width, height);
        }

        commands.Blit(source, through);
    }

    private void DrawBloom(RenderCommands commands, Surroundings look)
    {
        var (width, height) = (descriptor.Width / BloomDownsampling, descriptor.Height / BloomDownsampling);
        var size = new TextureDescription(width, height, TextureFormat.Rgba16F);
        commands.GetTemporary(Glow[0], size);
        commands.GetTemporary(Glow[1], size);
        bright.Set("_Threshold", look.BloomFrom);
        commands.Blit(source, Glow[0], bright);
        for (var reach = 1.2f; reach < 4; reach += 2.4f)
        {
            commands.SetGlobal(BlurStep, new Vector4(reach / width, 0, 0, 0));
            commands.Blit(Glow[0], Glow[1], blur);
            commands.SetGlobal(BlurStep, new Vector4(0, reach / height, 0, 0));
            commands.Blit(Glow[1], Glow[0], blur);
        }

        commands.ReleaseTemporary(Glow[1]);
    }
}
