/*
 * Turns the rendered picture into the one shown, in one of two modes chosen by the setup method
 * called last. After Setup, Execute runs the wanted effects in a chain, prepares at most one of
 * the two blooms, sets the shader values for lens, vignette and noise, and draws through the
 * develop material. After SetupFinalPass it only smooths edges and draws to the camera's target.
 * Setup must come before Configure and Execute, which read the handles and flags that it stores.
 * Keywords and shader values are global state, so each draw depends on what was set before it.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Develops the picture: from light to what a screen can show. Effects that need passes of their own come first, one after the other;
/// all that can be done pixel by pixel shares the last draw.
/// </summary>
public sealed class ClankersPostProcessPass(RenderEvent when, ClankersPostProcessData data) : RenderPass(when)
{
    /// <summary>
    /// RunEffects swaps the picture between these and the source; the final pass borrows the first
    /// one when it has to scale.
    /// </summary>
    private static readonly TargetHandle[] Temporary = [new("_TempTarget"), new("_TempTarget2")];
    private static readonly int Grading = ShaderProperty.Of("_Grading");
    private static readonly int Distortion1 = ShaderProperty.Of("_Distortion_Params1");
    private static readonly int Distortion2 = ShaderProperty.Of("_Distortion_Params2");
    private static readonly int Chroma = ShaderProperty.Of("_Chroma_Params");
    private static readonly int Vignette1 = ShaderProperty.Of("_Vignette_Params1");
    private static readonly int Vignette2 = ShaderProperty.Of("_Vignette_Params2");
    private static readonly int Grain = ShaderProperty.Of("_Grain_Params");
    private static readonly int GrainTexture = ShaderProperty.Of("_Grain_Texture");
    private static readonly int DitheringTexture = ShaderProperty.Of("_Dithering_Texture");
    private static readonly int DitheringTile = ShaderProperty.Of("_Dithering_Tile");
    private static readonly ShaderKeyword HasBloom = ShaderKeyword.Of("_CK_BLOOM_LQ");
    private static readonly ShaderKeyword HasDistortion = ShaderKeyword.Of("_DISTORTION");
    private static readonly ShaderKeyword HasAberration = ShaderKeyword.Of("_CHROMATIC_ABERRATION");
    private static readonly ShaderKeyword HasVignette = ShaderKeyword.Of("VIGNETTE");
    private static readonly ShaderKeyword HasCurvedVignette = ShaderKeyword.Of("CURVED_VIGNETTE");
    private static readonly ShaderKeyword HasGrain = ShaderKeyword.Of("_FILM_GRAIN");
    private static readonly ShaderKeyword HasDithering = ShaderKeyword.Of("_DITHERING");
    private static readonly ShaderKeyword IsPlain = ShaderKeyword.Of("NO_TONEMAP");

    /// <summary>
    /// They run in this order, each on the result of the one before, so moving one changes what the
    /// later ones see.
    /// </summary>
    private readonly PostEffect[] effects =
        [new StopNaNEffect(), new ShapesEffect(), new ReflectionsEffect(), new DepthOfFieldEffect(), new MotionBlurEffect(), new PaniniEffect()];

    /// <summary>
    /// Both kinds of bloom take the same shader name, and the data is read only while the pass is
    /// constructed: changing it later has no effect here.
    /// </summary>
    private readonly BloomEffect bloom = new(data.clankersShaders.bloomPS);
    private readonly WideBloomEffect wideBloom = new(data.clankersShaders.bloomPS);
    private readonly Material develop = new(data.clankersShaders.uberPostPS) { State = RenderState.FullScreen };
    private readonly Material smooth = new("smooth-edges") { State = RenderState.FullScreen };
    /// <summary>
    /// The setup methods overwrite these five fields together; the rest of the pass only reads
    /// them.
    /// </summary>
    private TextureDescription descriptor;
    private TargetHandle source;
    private TargetHandle destination;
    private bool isFinalPass;
    private bool hasFinalPass;

    /// <param name="description">Of the picture so far.</param>
    /// <param name="from">The picture so far.</param>
    /// <param name="to">Where the developed one goes.</param>
    /// <param name="finalPassFollows">Another pass follows and does what must come last.</param>
    public void Setup(in TextureDescription description, TargetHandle from, TargetHandle to, bool finalPassFollows) =>
        (descriptor, source, destination, isFinalPass, hasFinalPass) = (description, from, to, false, finalPassFollows);

    /// <summary>
    /// Clears hasFinalPass, so that SetupNoise, which stays silent while another pass follows, sets
    /// up grain and dithering this time.
    /// </summary>
    public void SetupFinalPass(in TextureDescription description, TargetHandle from) =>
        (descriptor, source, destination, isFinalPass, hasFinalPass) = (description, from, TargetHandle.CameraTarget, true, false);

    public override void Configure(RenderCommands commands, in TextureDescription description)
    {
        // The camera's target already exists; any other destination has to be created, with one
        // sample, before Draw can set it as the target.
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
            SetupNoise(commands, frame);
            // With equal widths nothing is left to scale, so one draw smooths the edges straight
            // into the camera's target. A picture 1280 wide on a camera 1920 wide takes the longer
            // way below.
            if (descriptor.Width == frame.PixelRect.Width)
            {
                Draw(commands, frame, source, smooth);
                return;
            }

            // Edges are smoothed before the picture is scaled up: afterwards they would be dotted.
            commands.GetTemporary(Temporary[0], descriptor with { Format = TextureFormat.Rgba8, Samples = 1 });
            commands.Blit(source, Temporary[0], smooth);
            Draw(commands, frame, Temporary[0], null);
            commands.ReleaseTemporary(Temporary[0]);
            return;
        }

        var picture = RunEffects(commands, frame);
        // The wide bloom wins if both are wanted. If its shaders can't be used, isWide is false
        // and the other bloom gets its chance.
        var isWide = wideBloom.IsWanted(frame) && wideBloom.CanDraw(commands);
        var glows = isWide || (bloom.IsWanted(frame) && bloom.CanDraw(commands));
        if (glows)
        {
            using var glow = commands.Scope("Bloom");
            PostEffect effect = isWide ? wideBloom : bloom;
            // No destination is given because the glow isn't drawn into the picture: it stays in
            // temporaries that the develop draw reads.
            effect.Draw(commands, frame, descriptor, picture, TargetHandle.None);
        }

        using var scope = commands.Scope("Develop");
        var look = frame.World.Surroundings;
        // Set in both directions each time, or a glow from an earlier frame would leave the
        // keyword on.
        commands.SetKeyword(HasBloom, glows);
        commands.SetGlobal(Grading, new Vector4(look.Saturation, look.Contrast, 0, hasFinalPass ? 0 : 1));
        // Plain only if both hold: grading isn't high dynamic range and no tonemapping is active.
        // High dynamic range without tonemapping is therefore not plain.
        commands.SetKeyword(
            IsPlain, frame.Settings.GradingMode != ColourGradingMode.HighDynamicRange && !frame.Volumes.IsActive<ClankersTonemapping>());
        SetupLens(commands, frame);
        SetupVignette(commands, frame);
        SetupNoise(commands, frame);
        Draw(commands, frame, picture, develop);
        // The glow may be released only now, since the draw above still reads it.
        if (isWide)
        {
            wideBloom.Release(commands);
        }
        else if (glows)
        {
            bloom.Release(commands);
        }

        // RunEffects gets these only as needed: with no effect wanted neither exists, and with one
        // effect only the first does.
        foreach (var temporary in Temporary)
        {
            if (commands.Find(temporary) is not null)
            {
                commands.ReleaseTemporary(temporary);
            }
        }
    }

    /// <summary>Each effect reads what the one before wrote. Tells where the picture is in the end.</summary>
    private TargetHandle RunEffects(RenderCommands commands, FrameData frame)
    {
        var (from, to) = (source, Temporary[0]);
        foreach (var effect in effects)
        {
            if (!effect.IsWanted(frame) || !effect.CanDraw(commands))
            {
                continue;
            }

            // A picture with several samples a pixel is never drawn into again.
            to = to == source && descriptor.Samples > 1 ? Temporary[1] : to;
            // The first effect writes to the first temporary. With one sample the second writes
            // back into the source, so the source doesn't keep its content; with several samples
            // it gets the second temporary instead. One that already exists is used again.
            if (to != source && commands.Find(to) is null)
            {
                commands.GetTemporary(to, descriptor with { Samples = 1 });
            }

            using var scope = commands.Scope(effect.GetType().Name);
            effect.Draw(commands, frame, descriptor, from, to);
            (from, to) = (to, from);
        }

        // After the last swap this is what was written last, or the untouched source if no effect
        // ran.
        return from;
    }

    private static void SetupLens(RenderCommands commands, FrameData frame)
    {
        var distortion = frame.Volumes.Find<LensDistortion>();
        commands.SetKeyword(HasDistortion, distortion is not null);
        if (distortion is not null)
        {
            var amount = distortion.intensity * 100;
            // The angle is in radians and capped at 160 degrees. An intensity of 0.5 gives an
            // amount of 50, so 80 degrees or about 1.4. The lower bound of 1 keeps the angle above
            // zero, as a negative amount sends 1 / angle.
            var angle = MathF.Min(160, 1.6f * MathF.Max(MathF.Abs(amount), 1)) * (MathF.PI / 180);
            // Centres go from 0..1 to -1..1, so 0.5 becomes 0. The multipliers are kept just above
            // zero.
            commands.SetGlobal(Distortion1, new Vector4(
                (distortion.centerX * 2) - 1, (distortion.centerY * 2) - 1,
                MathF.Max(distortion.xMultiplier, 0.0001f), MathF.Max(distortion.yMultiplier, 0.0001f)));
            commands.SetGlobal(Distortion2, new Vector4(amount >= 0 ? angle : 1 / angle, 2 * MathF.Tan(angle / 2), 1 / distortion.scale, amount));
        }

        var aberration = frame.Volumes.Find<ChromaticAberration>();
        commands.SetKeyword(HasAberration, aberration is not null);
        // Sent even when there is no aberration, then as 0; full intensity gives 0.05.
        commands.SetGlobal(Chroma, (aberration?.intensity.Value ?? 0) * 0.05f);
    }

    private void SetupVignette(RenderCommands commands, FrameData frame)
    {
        var vignette = frame.Volumes.Find<Vignette>();
        commands.SetKeyword(HasVignette, vignette is not null);
        // A smoothness of 0.2 is sent as 0.2 * 5 = 1 and needs no curve; the margin of 0.001
        // absorbs rounding.
        commands.SetKeyword(HasCurvedVignette, vignette is not null && MathF.Abs(vignette.smoothness - 0.2f) > 0.001f);
        if (vignette is not null)
        {
            var aspect = vignette.rounded ? descriptor.Width / (float)descriptor.Height : 1;
            // The aspect takes the place of the colour's alpha. It is 1920 / 1080 = 1.78 for a
            // rounded vignette in such a picture, and 1 for one that follows the picture's shape.
            commands.SetGlobal(Vignette1, vignette.color.Value with { W = aspect });
            commands.SetGlobal(
                Vignette2, new Vector4(vignette.centerX, vignette.centerY, vignette.intensity * 3, vignette.smoothness * 5));
        }
    }

    /// <summary>Grain and dithering must come last: a pass that smooths edges would take them for edges.</summary>
    private void SetupNoise(RenderCommands commands, FrameData frame)
    {
        var grain = hasFinalPass ? null : frame.Volumes.Find<FilmGrain>();
        var dithers = !hasFinalPass && frame.Camera.Dithers;
        commands.SetKeyword(HasGrain, grain is not null);
        commands.SetKeyword(HasDithering, dithers);
        var frames = Runtime.Current.Time.FrameCount;
        if (grain is not null)
        {
            // The offsets jump every frame so that the grain doesn't stand still: frame 3 gives
            // 111 and 49, frame 4 gives 20 and 108. As 37 and 59 share no factor with 128, each
            // offset takes all 128 values before it repeats.
            commands.SetGlobal(Grain, new Vector4(grain.intensity, grain.response, frames * 37 % 128, frames * 59 % 128));
            commands.SetGlobal(GrainTexture, commands.Texture("textures/film-grain"));
        }

        if (dithers)
        {
            // Runs from 0 to 7 and starts again every eight frames.
            commands.SetGlobal(DitheringTile, frames % 8);
            commands.SetGlobal(DitheringTexture, commands.Texture("textures/blue-noise"));
        }
    }

    private void Draw(RenderCommands commands, FrameData frame, TargetHandle picture, Material? through)
    {
        commands.SetTarget(destination);
        if (destination == TargetHandle.CameraTarget)
        {
            // The camera may cover only a part of its target, so the viewport is narrowed to its
            // rectangle after the target is set and before the draw.
            var (x, y, width, height) = frame.PixelRect;
            commands.SetViewport(x, y, width, height);
        }

        commands.Blit(picture, through);
    }
}
