/*
 * Draws whole pictures and judges them by their pixels, mostly by comparing two pictures of one
 * scene between which a single thing was changed. Each test opens a Studio on the window from
 * graphics.Do, fills it with a showcase or with the plain yard, and calls Draw for every state it
 * wants to compare. Checks use single pixels, average brightness or the number of distinct
 * colours, with some room where exact values don't matter. Magenta stands for something broken or
 * missing, and Studio.Errors tells what it was.
 */
using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Tests.Desktop;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Rendering;

[Collection(GraphicsTests.Name)]
[Trait("Needs", "Graphics")]
public sealed class PictureTests(GraphicsThread graphics)
{
    /// <summary>
    /// A static constructor runs before the first use of a static member, so the scenes are
    /// registered by the time the test runner reads Scenes.
    /// </summary>
    static PictureTests()
    {
        PlayScenes.Register();
        LivelyScenes.Register();
        StoryScenes.Register();
        DisplayScene.Register();
    }

    public static TheoryData<string> Scenes => [.. Showcase.All];

    /// <summary>Each scene of the showcase as a player's machine draws it: nothing is missing, and no call is wrong.</summary>
    [Theory]
    [MemberData(nameof(Scenes))]
    public void EveryShowcaseCanBeDrawn(string name) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        // Open tells whether the name is known; without this check a wrong name would only show up
        // as a poor picture.
        Assert.True(Showcase.Open(name));
        var picture = studio.Draw();
        Assert.Empty(studio.Errors);
        // Pure magenta is the sign of a missing model or a broken shader.
        Assert.DoesNotContain(((byte)255, (byte)0, (byte)255), Pixels(picture));
        Assert.True(Pixels(picture).Distinct().Count() > 1000, "There is nothing much to see.");
    });

    [Fact]
    public void TheVehicleOfThePlayerIsInTheMiddleOfTheChasePicture() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        Showcase.Open("chase");
        // This picture has to be taken before the parts are hidden; it is the one the later
        // picture is compared with.
        var with = studio.Draw();
        foreach (var part in Find("buggy").GetAllInChildren<MeshRenderer>())
        {
            part.IsForcedOff = true;
        }

        Assert.NotEqual(with[80, 60], studio.Draw()[80, 60]);
    });

    [Fact]
    public void WhatMovesAndWhatStandsBothCastShadows() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        var box = studio.BuildYard();
        var moving = studio.Draw();
        // The box stays where it is and only changes from a moving to a standing thing, so both
        // kinds must darken the same spot.
        box.IsStanding = true;
        var standing = studio.Draw();
        box.CastsShadows = false;
        var none = studio.Draw();

        // The sun shines from the south and from above, so the shadow lies north of the box: higher in the picture.
        const float Shadow = 0.38f;
        Assert.True(Studio.Brightness(moving, y: Shadow) < Studio.Brightness(none, y: Shadow) - 60);
        Assert.True(Studio.Brightness(standing, y: Shadow) < Studio.Brightness(none, y: Shadow) - 60);
        // Away from the shadow the ground must stay about as bright, or else the whole picture had
        // become darker and not just the spot.
        Assert.InRange(Studio.Brightness(moving, x: 0.1f), Studio.Brightness(none, x: 0.1f) - 6, Studio.Brightness(none, x: 0.1f) + 6);
    });

    /// <summary>Where the processor draws, the weather would cost too much; whatever else is projected stays.</summary>
    [Theory]
    [InlineData(true, true, true)]
    [InlineData(true, false, false)]
    [InlineData(false, false, true)]
    public void QualityDecidesAboutTheShadowsOfClouds(bool isCloud, bool areAllowed, bool isDarker) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        studio.BuildYard().IsForcedOff = true;
        studio.Settings.CloudShadows = areAllowed;
        // Measured before the projector exists and with the box hidden, so a drop of more than 20
        // can only come from what is projected.
        var plain = Studio.Brightness(studio.Draw());
        var cloud = SceneObject.Instantiate(Runtime.Current.Content.Load<SceneObject>("objects/match/cloud").Now());
        cloud.Transform.Position = new Vector3(0, 60, 0);
        // The same object plays both parts: as a cloud it obeys the setting, as any other
        // projector it darkens the ground even with cloud shadows off.
        cloud.GetRequired<ClankersProjector>().IsCloud = isCloud;
        Assert.Equal(isDarker, Studio.Brightness(studio.Draw()) < plain - 20);
    });

    /// <summary>One of a thing, of the background, of effects, and one that makes the whole picture.</summary>
    [Theory]
    [InlineData("bubble.glsl")]
    [InlineData("sky.glsl")]
    [InlineData("sprite.glsl")]
    [InlineData("develop.glsl")]
    public void ABrokenShaderShowsInMagentaAndTheRestGoesOn(string file) => graphics.Do(window =>
    {
        const string Broken = "#ifdef VERTEX\nvoid main() { gl_Position = vec4(0.0); }\n#else\nvoid main() { oops }\n#endif";
        using var studio = new Studio(window, openShader: name => name == file ? Broken : ShaderFiles.Open(name));
        Showcase.Open("chase");
        studio.Draw();
        // The second picture is examined, yet one error is expected in all: a broken shader is
        // reported once and not again with each frame.
        var picture = Pixels(studio.Draw()).ToList();
        // Nearly magenta is enough, as the colour may still be changed on its way to the screen.
        Assert.Contains(picture, pixel => pixel is (> 200, < 60, > 200));
        Assert.True(picture.Distinct().Count() > 1000, "The rest is gone.");
        Assert.Contains($"{file}:4:", Assert.Single(studio.Errors));
    });

    [Fact]
    public void AMissingModelIsAMagentaBlock() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        studio.BuildYard().IsForcedOff = true;
        var thing = new SceneObject("Thing") { Transform = { Position = new Vector3(0, 5, 0), LocalScale = new Vector3(3) } };
        // The object sleeps while the renderer is added and named, so it wakes with its model
        // already set.
        thing.SetActive(false);
        thing.Add<MeshRenderer>().Model = "models/no/such/thing";
        thing.SetActive(true);
        var (red, green, blue) = studio.Draw()[80, 45];
        Assert.True(red > 200 && blue > 200 && green < 160, $"{red}, {green}, {blue}");
        Assert.Contains("models/no/such/thing", Assert.Single(studio.Errors));
    });

    [Theory]
    [InlineData(4, AntiAliasing.None)]
    [InlineData(1, AntiAliasing.Fast)]
    [InlineData(1, AntiAliasing.Shapes)]
    public void EdgesCanBeSmooth(int samples, AntiAliasing antiAliasing) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        var box = studio.BuildYard(6);
        (box.CastsShadows, box.Flash) = (false, 1);
        // Turned edges cross the rows of pixels at a slant, so smoothing has steps to fill with
        // mixed colours. Counting distinct colours then shows whether it worked.
        box.Transform.Rotation = Figures.Turn(20);
        RenderWorld.Current.MainCamera!.AntiAliasing = AntiAliasing.None;
        var hard = Pixels(studio.Draw()).Distinct().Count();
        (studio.Settings.Samples, RenderWorld.Current.MainCamera!.AntiAliasing) = (samples, antiAliasing);
        Assert.True(Pixels(studio.Draw()).Distinct().Count() > hard);
    });

    /// <summary>A shader that is new to the driver stops the picture, so that must not happen in the middle of a match.</summary>
    [Fact]
    public void ShadersAreReadyBeforeTheirThingsAreSeen() => graphics.Do(window =>
    {
        var opened = new List<string>();
        using var studio = new Studio(window, openShader: name =>
        {
            opened.Add(name);
            return ShaderFiles.Open(name);
        });
        studio.BuildYard();
        studio.Draw();
        // Forgets what the first picture needed. Whatever is opened from here on would be a shader
        // that was not made ready in advance.
        opened.Clear();
        Figures.Bubble(new Vector3(0, 3, 0), 2);
        studio.Draw();
        Assert.Empty(opened);
    });

    /// <summary>A coin or a vehicle right before the camera would fill the picture. Walls stay.</summary>
    [Theory]
    [InlineData(1, false, false)]
    [InlineData(1, true, true)]
    [InlineData(4, false, true)]
    public void WhatMovesGivesWayToTheCamera(float distance, bool isStanding, bool isSeen) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        var box = studio.BuildYard(1);
        (box.CastsShadows, box.IsStanding, box.Flash) = (false, isStanding, 1);
        // Hidden for the first picture, which shows what lies behind the box. Later the pixel
        // differs from it only if the box is drawn.
        box.Owner.SetActive(false);
        var without = studio.Draw();
        box.Owner.SetActive(true);
        // Half the edge of the box is added so that its near side, not its middle, is at the
        // distance: for 1 the middle lies 1.5 below the camera.
        box.Transform.Position = RenderWorld.Current.MainCamera!.Transform.Position - new Vector3(0, distance + 0.5f, 0);
        Assert.Equal(isSeen, without[80, 45] != studio.Draw()[80, 45]);
    });

    /// <summary>A line of 30 cm across the ground, 20 m away, is a quarter of a pixel high here. It must not break into dashes.</summary>
    [Fact]
    public void ALineFarAwayIsSeenAlongItsWholeLength() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        var ground = studio.BuildYard(0.01f).Owner.Scene!.Roots.First(root => root.Name == "Ground").Transform;
        ground.LocalScale = new Vector3(400, 2, 400);
        var camera = RenderWorld.Current.MainCamera!;
        camera.AntiAliasing = AntiAliasing.None;
        // The camera stands at z = -100 and the line lies at z = -80, which makes the 20 m.
        camera.Transform.SetPose(new Vector3(0, 4, -100), Engine.Maths.Rotation.LookRotation(new Vector3(0, -0.04f, 1), Vector3.UnitY));
        var without = studio.Draw();

        var line = new SceneObject("Line").Add<MeshRenderer>();
        line.Part = ModelData.Markings;
        MeshVertex[] corners = [Corner(-100, -1), Corner(-100, 1), Corner(100, 1), Corner(100, -1)];
        line.Mesh = new MeshData(corners, [0, 1, 2, 0, 2, 3], [new MeshChunk(default, 110, new(0, 6), new(0, 6))]);
        var with = studio.Draw();
        // Counts the columns in which at least one pixel became darker in green by more than 4. A
        // dash left out would leave its columns uncounted, so the count must equal the width.
        var seen = Enumerable.Range(0, with.Width).Count(x =>
            Enumerable.Range(0, with.Height).Any(y => with[x, y].Green < without[x, y].Green - 4));
        Assert.Equal(with.Width, seen);

        static MeshVertex Corner(float x, int side)
        {
            // The side is packed as a signed byte into bits 8 to 15: 1 gives 0x7F and -1 gives
            // 0x81. Going through byte stops the sign from spreading into the higher bits, where
            // 38 is put.
            var way = (uint)(byte)(sbyte)(side * 127) << 8 | 38u << 16;
            return new MeshVertex(new Vector3(x, 0.01f, (side * 0.15f) - 80), 127 << 8, 0xFF000000, 0, way, 0xFFFFFFFF);
        }
    });

    /// <summary>Small machines do without fine light or without post-processing. The picture is plainer then, not darker or brighter.</summary>
    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void APlainerPictureIsAsBright(bool isHdr, bool postProcessing) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        Showcase.Open("chase");
        // Brightness draws a new picture at each call, so this one has the settings as they were
        // and the later one has the changed ones.
        var beautiful = Brightness();
        (studio.Settings.IsHdr, studio.Settings.PostProcessing) = (isHdr, postProcessing);
        Assert.InRange(Brightness(), beautiful * 0.9, beautiful * 1.1);

        double Brightness() => Pixels(studio.Draw()).Average(pixel => pixel.Item1 + pixel.Item2 + pixel.Item3);
    });

    /// <summary>Halves of halves reach nothing in a tiny window; a minimised one has no size at all.</summary>
    [Fact]
    public void TheSmallestPicturesAreNoHarm() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        studio.BuildYard();
        studio.Pipeline.Render(0, 0);
        // Halving whole numbers takes 3 by 1 to 1 by 0, so sizes derived from the window must be
        // kept from reaching nothing.
        studio.Pipeline.Render(3, 1);
        Assert.Empty(studio.Errors);
    });

    [Fact]
    public void AFrameMakesNoGarbage() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        Showcase.Open("chase");
        // The first picture may allocate while things are loaded and made ready; only the frame
        // after it has to do without. Render is called directly because Draw also hands back a
        // picture.
        studio.Draw();
        Assert.Equal(0, Allocations.Of(() => studio.Pipeline.Render(window.Width, window.Height)));
    });

    /// <summary>
    /// Looks only among the roots of the active scene and throws if none has the name, so a
    /// misspelt name fails the test.
    /// </summary>
    private static SceneObject Find(string name) =>
        Engine.Runtime.Current.Scenes.ActiveScene.Roots.First(root => root.Name == name);

    /// <summary>
    /// Goes row by row and reads the picture anew each time it is enumerated, so callers that need
    /// the pixels more than once turn them into a list.
    /// </summary>
    private static IEnumerable<(byte, byte, byte)> Pixels(Engine.Desktop.Picture picture) =>
        from y in Enumerable.Range(0, picture.Height) from x in Enumerable.Range(0, picture.Width) select picture[x, y];
}
