using Zell.Engine.Desktop;
using Zell.Rendering.PostProcessing;

namespace Zell.Clankers.Rendering;

/// <summary>
/// The game's forward renderer: chooses for each camera where its picture grows, and queues the passes that make it.
/// </summary>
public sealed class ClankersRenderer : PipelineRenderer
{
    private static readonly ShaderKeyword PreviewDynamicLight = ShaderKeyword.Of("_PREVIEW_DYNAMIC_LIGHT");
    private static readonly ShaderKeyword DepthMrtEnabled = ShaderKeyword.Of("_DEPTH_MRT_ENABLED");
    private static readonly ShaderKeyword ColorBuffer = ShaderKeyword.Of("_COLOR_BUFFER");
    private static readonly ShaderKeyword Mirrors = ShaderKeyword.Of("MIRRORS");

    private readonly RenderCommands commands;
    private readonly ForwardLights forwardLights = new();
    private readonly ClankersMainLightShadowCasterPass mainLightShadowCasterPass;
    private readonly DrawOpaquesAndDepthPass renderDepthAndOpaqueForwardPass;
    private readonly DrawObjectsPass renderOpaqueForwardPass;
    private readonly CopyDepthPass copyDepthPass;
    private readonly SkyPass drawSkyboxPass = new(RenderEvent.BeforeSkybox);
    private readonly CopyColourPass copyColorPass;
    private readonly TransparentSettingsPass transparentSettingsPass;
    private readonly DrawObjectsPass renderTransparentForwardPass;
    private readonly InvokeOnRenderObjectCallbackPass onRenderObjectCallbackPass = new(RenderEvent.BeforePostProcessing);
    private readonly ClankersPostProcessPass postProcessPass;
    private readonly ClankersPostProcessPass finalPostProcessPass;
    private readonly CapturePass capturePass = new(RenderEvent.AfterRendering);
    private readonly FinalBlitPass finalBlitPass;

    private readonly TargetHandle cameraColorAttachment = new("_CameraColorTexture");
    private readonly TargetHandle cameraDepthAttachment = new("_CameraDepthAttachment");
    private readonly TargetHandle depthTexture = new("_CameraDepthTexture");
    private readonly TargetHandle opaqueColor = new("_CameraOpaqueTexture");
    private readonly TargetHandle afterPostProcessColor = new("_AfterPostProcessTexture");
    private TargetHandle activeColor = TargetHandle.CameraTarget;
    private TargetHandle activeDepth = TargetHandle.CameraTarget;

    internal ClankersRenderer(ClankersRendererData data, RenderCommands commands)
        : base(data)
    {
        this.commands = commands;
        RendererData = data;
        var stencil = data.defaultStencilState;
        var blit = new Material(data.shaders.blitPS) { State = RenderState.FullScreen };
        mainLightShadowCasterPass = new ClankersMainLightShadowCasterPass(
            RenderEvent.BeforeShadows, DepthOnly(data.shaders.clearShadowMapPS));
        renderOpaqueForwardPass = new DrawObjectsPass(
            "Render Opaques", RenderEvent.BeforeOpaques, RenderQueue.Opaque, data.opaqueLayerMask, stencil);
        renderDepthAndOpaqueForwardPass = new DrawOpaquesAndDepthPass(
            "Render Opaques", RenderEvent.BeforeOpaques, data.opaqueLayerMask, stencil);
        copyDepthPass = new CopyDepthPass(RenderEvent.AfterTransparents, DepthOnly(data.shaders.copyDepthPS));
        copyColorPass = new CopyColourPass(
            RenderEvent.AfterTransparents, new Material(data.shaders.samplingPS) { State = RenderState.FullScreen });
        transparentSettingsPass = new TransparentSettingsPass(RenderEvent.BeforeTransparents, data.shadowTransparentReceive);
        renderTransparentForwardPass = new DrawObjectsPass(
            "Render Transparents", RenderEvent.BeforeTransparents, RenderQueue.Transparent, data.transparentLayerMask, stencil);
        postProcessPass = new ClankersPostProcessPass(RenderEvent.BeforePostProcessing, data.postProcessData);
        finalPostProcessPass = new ClankersPostProcessPass(RenderEvent.AfterRendering + 1, data.postProcessData);
        finalBlitPass = new FinalBlitPass(
            RenderEvent.AfterRendering + 1, blit, new Material("to-screen") { State = RenderState.FullScreen });
    }

    public ClankersRendererData RendererData { get; }

    internal ClankersMainLightShadowCasterPass MainLightShadows => mainLightShadowCasterPass;

    public override void Setup(RenderCommands commands, FrameData frame)
    {
        var mirrors = frame.Volumes.IsActive<ClankersScreenSpaceReflections>() || frame.Volumes.IsActive<RealTimeLocalReflectionsComponent>();
        commands.SetKeyword(Mirrors, mirrors);
        if (mirrors)
        {
            frame.Description = frame.Description with { Format = TextureFormat.Rgba16F };
        }

        ShadowKeywords.Clear(commands);
        if (frame.Camera.Target is { IsDepth: true })
        {
            SetupDepthOnly(frame);
            return;
        }

        commands.SetKeyword(PreviewDynamicLight, false);
        var mainShadows = !CastsIntoLevelMap(frame) && !RendererData.disableBuiltInShadows && mainLightShadowCasterPass.Setup(
            frame, RendererData.sofShadowsEnabled, RendererData.hqSofShadowsEnabled,
            RendererData.interleavedShadowCascadesUpdate && frame.World.Cameras.Count == 1,   // kept slices suit one camera only
            RendererData.shadowCascadesRefreshRate);
        var postDepth = DepthRequiredInPostProcess(frame);
        var mrtDepth = postDepth && frame.Description.Samples > 1;
        if (!frame.Camera.IsOverlay)
        {
            CreateCameraRenderTarget(commands, frame.Description);
        }

        ConfigureCameraTarget(activeColor, activeDepth);
        AddFeaturePasses(frame);
        var passesAfterRendering = HasPassAt(RenderEvent.AfterRendering);

        if (mainShadows)
        {
            EnqueuePass(mainLightShadowCasterPass);
        }

        EnqueueOpaques(commands, frame, mrtDepth);
        if (frame.Camera is { Background: CameraBackground.Sky, IsOverlay: false })
        {
            EnqueuePass(drawSkyboxPass);
        }

        if (postDepth && !mrtDepth)
        {
            copyDepthPass.Setup(activeDepth, depthTexture);
            EnqueuePass(copyDepthPass);
        }

        if (transparentSettingsPass.Setup())
        {
            EnqueuePass(transparentSettingsPass);
        }

        EnqueuePass(renderTransparentForwardPass);
        commands.SetKeyword(ColorBuffer, frame.Camera.RequiresOpaqueTexture);
        if (frame.Camera.RequiresOpaqueTexture)
        {
            copyColorPass.Setup(activeColor, opaqueColor, frame.Settings.OpaqueDownsampling);
            EnqueuePass(copyColorPass);
        }

        EnqueuePass(onRenderObjectCallbackPass);
        EnqueueEnd(frame, passesAfterRendering);
    }

    public override void SetupLights(RenderCommands commands, FrameData frame) => forwardLights.Setup(commands, frame);

    public override void SetupCullingParameters(CullingParameters culling, FrameData frame)
    {
        culling.ShadowCasters &= frame.Settings.MainLightShadows && !RendererData.disableBuiltInShadows && frame.Settings.ShadowDistance > 1e-4f;
        culling.ShadowDistance = frame.Settings.ShadowDistance;
    }

    public override void Finish(RenderCommands commands)
    {
        Release(commands, ref activeColor);
        Release(commands, ref activeDepth);
        commands.ReleaseTemporary(afterPostProcessColor);
    }

    public override void Dispose()
    {
        mainLightShadowCasterPass.Cleanup(commands);
        base.Dispose();
    }

    private static Material DepthOnly(string shader) =>
        new(shader) { State = RenderState.FullScreen with { WritesDepth = true, WritesColour = false } };

    private static bool DepthRequiredInPostProcess(FrameData frame) => frame.PostProcessing
        && (frame.Volumes.IsActive<ClankersScreenSpaceReflections>() || frame.Volumes.IsActive<ClankersDepthOfField>()
            || frame.Volumes.IsActive<MotionBlur>());

    /// <summary>Where nothing stands still there is no map of the level, and what moves needs its own after all.</summary>
    private bool CastsIntoLevelMap(FrameData frame)
    {
        for (var i = 0; i < Data.Features.Count && frame.Settings.OneShadowMap; i++)
        {
            if (Data.Features[i] is LevelShadows { IsActive: true })
            {
                return LevelShadows.HasCasters(frame.World.Meshes);
            }
        }

        return false;
    }

    private static void Release(RenderCommands commands, ref TargetHandle attachment)
    {
        if (attachment != TargetHandle.CameraTarget)
        {
            commands.ReleaseTemporary(attachment);
            attachment = TargetHandle.CameraTarget;
        }
    }

    /// <summary>A camera that only wants to know how far things are: a map for an effect of the game.</summary>
    private void SetupDepthOnly(FrameData frame)
    {
        ConfigureCameraTarget(TargetHandle.CameraTarget, TargetHandle.CameraTarget);
        AddFeaturePasses(frame);
        EnqueuePass(renderOpaqueForwardPass);
        EnqueuePass(drawSkyboxPass);
        EnqueuePass(renderTransparentForwardPass);
    }

    /// <summary>
    /// The picture always grows in textures of its own: it is made of light, which a screen can't show as it is, and the window's
    /// depth can't be read.
    /// </summary>
    private void CreateCameraRenderTarget(RenderCommands commands, in TextureDescription description)
    {
        using var scope = commands.Scope("Create Camera Texture");
        (activeColor, activeDepth) = (cameraColorAttachment, cameraDepthAttachment);
        commands.GetTemporary(activeColor, description);
        commands.GetTemporary(activeDepth, description with { Format = TextureFormat.DepthStencil, IsSmooth = false });
    }

    private void EnqueueOpaques(RenderCommands commands, FrameData frame, bool mrtDepth)
    {
        commands.SetKeyword(DepthMrtEnabled, mrtDepth);
        if (mrtDepth)
        {
            renderDepthAndOpaqueForwardPass.Setup(frame.Description, activeColor, activeDepth, depthTexture);
            EnqueuePass(renderDepthAndOpaqueForwardPass);
        }
        else
        {
            EnqueuePass(renderOpaqueForwardPass);
        }
    }

    /// <summary>Post-processing, pictures of the picture, and the way to the screen.</summary>
    private void EnqueueEnd(FrameData frame, bool passesAfterRendering)
    {
        var applyPost = frame.PostProcessing;
        if (!frame.IsLastOfStack)
        {
            if (applyPost)
            {
                postProcessPass.Setup(frame.Description, activeColor, afterPostProcessColor, finalPassFollows: false);
                EnqueuePass(postProcessPass);
            }

            return;
        }

        var finalPost = frame.AnyPostProcessing && frame.Camera.AntiAliasing == AntiAliasing.Fast;
        var captures = frame.Camera.CaptureActions.Count > 0;
        var keepInTexture = finalPost || passesAfterRendering || captures;
        var resolved = (applyPost && !keepInTexture) || finalPost;
        if (applyPost)
        {
            postProcessPass.Setup(
                frame.Description, activeColor, keepInTexture ? afterPostProcessColor : TargetHandle.CameraTarget, finalPost);
            EnqueuePass(postProcessPass);
        }

        if (captures)
        {
            capturePass.Setup(activeColor);
            EnqueuePass(capturePass);
        }

        var finalSource = applyPost ? afterPostProcessColor : activeColor;
        if (finalPost)
        {
            finalPostProcessPass.SetupFinalPass(frame.Description, finalSource);
            EnqueuePass(finalPostProcessPass);
        }

        if (!resolved)
        {
            finalBlitPass.Setup(finalSource, developed: applyPost);
            EnqueuePass(finalBlitPass);
        }
    }
}
