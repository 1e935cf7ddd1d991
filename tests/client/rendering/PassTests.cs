/*
 * Draws small scenes through Studio and checks which passes the renderer queues, in what order,
 * and which globals and keywords they leave for the shaders. Open puts a Witness among the
 * renderer's features; while a camera is drawn, its pass notes the names of the queued passes and
 * can look at the commands. Tests therefore change settings, cameras or volumes first, then call
 * Draw, and only then read Seen, Errors or Commands. The drawing runs inside graphics.Do, which
 * supplies the window.
 */
using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Tests.Desktop;
using Zell.Engine.Desktop;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Rendering;

/// <summary>Which passes draw a camera, in which order, and what they tell the shaders.</summary>
[Collection(GraphicsTests.Name)]
[Trait("Needs", "Graphics")]
public sealed class PassTests(GraphicsThread graphics)
{
    private static readonly ShaderKeyword DepthMrt = ShaderKeyword.Of("_DEPTH_MRT_ENABLED");

    /// <summary>Notes the passes of a frame while they run.</summary>
    private sealed class Witness : RendererFeature
    {
        private readonly Pass pass = new();

        public RenderEvent When { get => pass.Event; set => pass.Event = value; }

        /// <summary>
        /// The same list is cleared and refilled whenever the pass runs, so it tells of the camera
        /// drawn last.
        /// </summary>
        public List<string> Seen => pass.Seen;

        /// <summary>
        /// Makes AddPasses hand null to the renderer instead of the pass. Seen is not refilled
        /// then.
        /// </summary>
        public bool AddsNothing { get; set; }

        public Action<RenderCommands>? Look { set => pass.Look = value; }

        public override void Create()
        {
        }

        public override void AddPasses(PipelineRenderer renderer, FrameData frame)
        {
            // Must be set before the pass runs, since Execute reads the queue of this renderer.
            pass.Renderer = renderer;
            renderer.EnqueuePass(AddsNothing ? null : pass);
        }

        private sealed class Pass() : RenderPass(RenderEvent.BeforePostProcessing)
        {
            public PipelineRenderer? Renderer { get; set; }

            public List<string> Seen { get; } = [];

            public Action<RenderCommands>? Look { get; set; }

            public override void Execute(RenderCommands commands, FrameData frame)
            {
                Seen.Clear();
                // The queue already holds the passes that are still to come, so those after the
                // witness are noted too. The witness leaves itself out.
                Seen.AddRange(Renderer!.Queue.Where(pass => pass != this).Select(pass => pass.GetType().Name));
                // Runs in the middle of the frame, so a test can find targets by handle while they
                // are in use.
                Look?.Invoke(commands);
            }
        }
    }

    /// <summary>
    /// Queues one given pass, the same instance whenever the renderer asks.
    /// </summary>
    private sealed class Adding(RenderPass pass) : RendererFeature
    {
        public override void Create()
        {
        }

        public override void AddPasses(PipelineRenderer renderer, FrameData frame) => renderer.EnqueuePass(pass);
    }

    private static VolumeProfile Profile(params VolumeComponent[] components) => new() { Components = [.. components] };

    /// <summary>
    /// Sets each parameter and marks it as overridden in one step, then returns the component so
    /// that the call can stand inside Profile.
    /// </summary>
    private static T Set<T>(T component, params ReadOnlySpan<(VolumeParameter<float> Parameter, float Value)> values)
        where T : VolumeComponent
    {
        foreach (var (parameter, value) in values)
        {
            (parameter.Value, parameter.IsOverridden) = (value, true);
        }

        return component;
    }

    /// <summary>
    /// Puts a volume with a blur into the scene, the effect by which DepthIsProvidedAsNeeded makes
    /// the renderer provide depth.
    /// </summary>
    private static void AddDepthOfField()
    {
        var focus = new ClankersDepthOfField();
        (focus.mode.Value, focus.mode.IsOverridden) = (DepthOfFieldMode.Gaussian, true);
        new SceneObject("Lens").Add<Volume>().Profile = Profile(focus);
    }

    /// <summary>
    /// The caller owns the studio and has to dispose it. The witness joins the features before the
    /// first picture is drawn, so it takes part from the start.
    /// </summary>
    private (Studio Studio, Witness Witness) Open(DesktopWindow window)
    {
        var studio = new Studio(window);
        var witness = new Witness();
        studio.Data.Features.Add(witness);
        studio.BuildYard();
        return (studio, witness);
    }

    [Fact]
    public void PassesRunInTheOrderOfTheirEvents() => graphics.Do(window =>
    {
        var (studio, witness) = Open(window);
        using var _ = studio;
        // Asks for a copy of the opaque picture, which appears below as CopyColourPass.
        RenderWorld.Current.MainCamera!.RequiresOpaqueTexture = true;
        studio.Draw();
        // The entries named DrawObjectsPass are separate passes of one type; only their place in
        // the list tells them apart.
        Assert.Equal(
            ["LevelShadowPass", "WindPass", "ClankersMainLightShadowCasterPass", "ColorGradePass", "ProjectorPass", "FogPass", "DrawObjectsPass",
                "SkyPass", "MaterialWarmUpPass", "DrawObjectsPass", "DrawObjectsPass", "CopyColourPass", "InvokeOnRenderObjectCallbackPass", "ClankersPostProcessPass"],
            witness.Seen);
    });

    [Fact]
    public void ACameraThatOnlyWantsDepthDrawsNothingBesides() => graphics.Do(window =>
    {
        var (studio, witness) = Open(window);
        using var _ = studio;
        using var map = window.Graphics.CreateTexture(new TextureDescription(64, 64, TextureFormat.Depth24));
        // Order 1 puts this camera after the main one, so Seen ends up with its passes and not
        // with those of the main camera.
        var second = Showcase.Camera(new Vector3(0, 20, -0.1f), Vector3.Zero, 58);
        (second.Owner.Tag, second.Order) = ("", 1);
        second.DrawTo(map);
        studio.Draw();
        // Against the main camera's list, ClankersMainLightShadowCasterPass,
        // InvokeOnRenderObjectCallbackPass and ClankersPostProcessPass are missing, while
        // LevelShadowPass stays.
        Assert.Equal(
            ["LevelShadowPass", "WindPass", "ColorGradePass", "ProjectorPass", "FogPass", "DrawObjectsPass", "SkyPass", "MaterialWarmUpPass",
                "DrawObjectsPass", "DrawObjectsPass"],
            witness.Seen);
        Assert.Empty(studio.Errors);
    });

    [Fact]
    public void AFeatureThatAddsNothingIsNoHarm() => graphics.Do(window =>
    {
        var (studio, witness) = Open(window);
        using var _ = studio;
        // A feature may enqueue null; the renderer has to pass over it without reporting an error.
        witness.AddsNothing = true;
        studio.Draw();
        Assert.Empty(studio.Errors);
    });

    /// <summary>Only an effect that reads depth makes the renderer provide it. With several samples the opaque pass writes it.</summary>
    [Theory]
    [InlineData(1, true, "CopyDepthPass", false)]
    [InlineData(4, true, "DrawOpaquesAndDepthPass", true)]
    [InlineData(1, false, "", false)]
    public void DepthIsProvidedAsNeeded(int samples, bool blurs, string expected, bool writes) => graphics.Do(window =>
    {
        var (studio, witness) = Open(window);
        using var _ = studio;
        studio.Settings.Samples = samples;
        if (blurs)
        {
            AddDepthOfField();
        }

        Texture? depth = null;
        // Looked up while the frame is being drawn; null means that no depth texture was provided.
        witness.Look = commands => depth = commands.Find(new TargetHandle("_CameraDepthTexture"));
        studio.Draw();
        // Find gives null when neither pass was queued, and the empty text stands for that in the
        // last row of data.
        Assert.Equal(expected, witness.Seen.Find(pass => pass is "CopyDepthPass" or "DrawOpaquesAndDepthPass") ?? "");
        // With one sample a pass of its own copies the depth, so the keyword stays off; with four
        // samples the opaque pass needs it on.
        Assert.Equal(writes, studio.Commands.IsOn(DepthMrt));
        Assert.Equal(expected.Length > 0, depth is not null);
    });

    [Fact]
    public void APassAfterRenderingStillReachesTheScreen() => graphics.Do(window =>
    {
        var (studio, witness) = Open(window);
        using var _ = studio;
        var plain = studio.Draw();
        // The witness now follows post-processing, so the picture has to reach the screen through
        // FinalBlitPass, which is not queued when nothing comes that late.
        witness.When = RenderEvent.AfterRendering;
        Assert.Equal(plain.Pixels, studio.Draw().Pixels);
        Assert.Equal("FinalBlitPass", witness.Seen[^1]);
    });

    [Fact]
    public void CaptureActionsAreCalledInOrderAndThePictureIsStillShown() => graphics.Do(window =>
    {
        var (studio, _) = Open(window);
        using var _1 = studio;
        var calls = new List<(int, TargetHandle)>();
        // The number notes which action was called, so the list shows the order as well as the
        // handle each one was given.
        RenderWorld.Current.MainCamera!.CaptureActions.Add((colours, _) => calls.Add((1, colours)));
        RenderWorld.Current.MainCamera!.CaptureActions.Add((colours, _) => calls.Add((2, colours)));
        var captured = studio.Draw();
        Assert.Equal([(1, new TargetHandle("_CameraColorTexture")), (2, new TargetHandle("_CameraColorTexture"))], calls);
        // The same scene is drawn again without actions, so equal pixels show that capturing left
        // the picture alone.
        RenderWorld.Current.MainCamera!.CaptureActions.Clear();
        Assert.Equal(studio.Draw().Pixels, captured.Pixels);
    });

    [Fact]
    public void ACameraStackedOnTopDrawsOverTheOther() => graphics.Do(window =>
    {
        var (studio, _) = Open(window);
        using var _1 = studio;
        var plain = studio.Draw();
        var main = RenderWorld.Current.MainCamera!;
        // The main camera sees all layers but 3, and the overlay sees nothing but 3. The lid on
        // layer 3 can thus reach the picture only through the stack.
        main.LayerMask = ~(1 << 3);
        var over = Showcase.Camera(main.Transform.Position, Vector3.Zero, 58);
        over.Owner.Tag = "";
        (over.IsOverlay, over.LayerMask) = (true, 1 << 3);
        main.Stack.Add(over);
        var lid = studio.Block("Lid", new Vector3(0, 8, 0), new Vector3(4));
        (lid.Owner.Layer, lid.Flash) = (3, 1);
        var stacked = studio.Draw();
        // The lid changes this pixel. The corner checked next lies outside it and must keep the
        // main camera's colour, so the overlay may not clear what is below.
        Assert.NotEqual(plain[92, 45], stacked[92, 45]);
        Assert.Equal(plain[5, 5], stacked[5, 5]);
    });

    [Fact]
    public void AToolCanHaveTheDepthOfThePicture() => graphics.Do(window =>
    {
        var (studio, _) = Open(window);
        using var _1 = studio;
        // The material covers the whole target but writes depth alone, so the colours stay as they
        // are.
        var depthOnly = new Material("copy-depth") { State = RenderState.FullScreen with { WritesDepth = true, WritesColour = false } };
        var copy = new SceneViewDepthCopyPass(RenderEvent.AfterRendering + 1, depthOnly);
        copy.Setup(new TargetHandle("_CameraDepthAttachment"));
        studio.Data.Features.Add(new Adding(copy));
        studio.Draw();
        Assert.Empty(studio.Errors);

        // Replaces the feature added above, which is still the last in the list. Without a
        // material the pass must report a single error and let the frame go on.
        studio.Data.Features[^1] = new Adding(new SceneViewDepthCopyPass(RenderEvent.AfterRendering, null));
        studio.Draw();
        Assert.StartsWith("Missing copyDepthMaterial. SceneViewDepthCopyPass render pass will not execute.", Assert.Single(studio.Errors));
    });

    /// <summary>What glows by itself is drawn by a feature of its own, which machines with real bloom do without.</summary>
    [Fact]
    public void OnlyItsOwnFeatureDrawsTheBloomLayer() => graphics.Do(window =>
    {
        var (studio, _) = Open(window);
        using var _1 = studio;
        var halo = studio.Block("Halo", new Vector3(0, 8, 0), new Vector3(4));
        (halo.Material, halo.Colours, halo.CastsShadows) = (Materials.LightColumn, new PaintColours(default, default, Vector3.One), false);
        halo.Owner.Layer = Layers.Find("Bloom");
        var with = studio.Draw();
        studio.Data.Features.OfType<RenderBloomObjects>().Single().enabled = false;
        var without = studio.Draw();
        // If other passes drew this layer too, the halo would still show with its feature off, and
        // the picture would differ from one in which it is hidden. It casts no shadow, as that
        // would differ as well.
        halo.IsForcedOff = true;
        Assert.Equal(studio.Draw().Pixels, without.Pixels);
        Assert.False(with.Pixels.SequenceEqual(without.Pixels));
    });

    [Fact]
    public void FogTellsStartAndLengthOfBothHazes() => graphics.Do(window =>
    {
        var (studio, _) = Open(window);
        using var _1 = studio;
        ShaderKeyword fog = ShaderKeyword.Of("CLANKERS_FOG"), second = ShaderKeyword.Of("SECONDARY_FOG");
        var near = new FogPrimaryComponent();
        // Inactive at first, so its numbers must not reach the shaders and the last two stay 0.
        var far = new FogSecondaryComponent { Active = false };
        new SceneObject("Air").Add<Volume>().Profile =
            Profile(Set(near, (near.Start, 10), (near.End, 50)), Set(far, (far.Start, 100), (far.End, 70)));
        studio.Draw();
        // The second number is a length, not an end: 50 - 10 = 40.
        Assert.Equal(new Vector4(10, 40, 0, 0), studio.Commands.GetGlobal("_FogParams"));
        Assert.Equal((true, false), (studio.Commands.IsOn(fog), studio.Commands.IsOn(second)));

        far.Active = true;
        studio.Draw();
        // The end may lie before the start: 70 - 100 = -30 is handed on with its sign and not cut
        // to 0.
        Assert.Equal((new Vector4(10, 40, 100, -30), true), (studio.Commands.GetGlobal("_FogParams"), studio.Commands.IsOn(second)));

        // The far haze is still active, yet the main keyword goes off with the near one.
        near.Active = false;
        studio.Draw();
        Assert.False(studio.Commands.IsOn(fog));
    });

    [Fact]
    public void WindGoesOnWithTheTimeSinceTheLevelWasLoaded() => graphics.Do(window =>
    {
        var (studio, _) = Open(window);
        using var _1 = studio;
        var enabled = ShaderKeyword.Of("WIND_ENABLED");
        var wind = new WindComponent();
        new SceneObject("Air").Add<Volume>().Profile =
            Profile(Set(wind, (wind.WindSpeed, 2), (wind.WindAmount, 0.5f), (wind.WindWaveFrequency, 3)));
        studio.Draw();
        Engine.Runtime.Current.RunFrame(10 - (1 / 60f));
        studio.Draw();
        // The frequency comes first, then the amount; the speed shows only in the time periods.
        Assert.Equal(new Vector4(3, 0.5f, 0, 0), studio.Commands.GetGlobal("_WindParameters"));
        // The numbers fit ten seconds at speed 2, a product of 20: 24, 40 and 32 are 1.2, 2 and
        // 1.6 times that, and 96 is 32 times the frequency 3.
        Assert.True(Vector4.Distance(new Vector4(24, 40, 32, 96), studio.Commands.GetGlobal("_WindTimePeriod")) < 0.01f);
        Assert.True(studio.Commands.IsOn(enabled));

        wind.Active = false;
        studio.Draw();
        // Inactive wind turns the keyword off but leaves the last parameters in place, so the
        // keyword alone tells whether there is wind.
        Assert.Equal(new Vector4(3, 0.5f, 0, 0), studio.Commands.GetGlobal("_WindParameters"));
        Assert.False(studio.Commands.IsOn(enabled));
    });
}
