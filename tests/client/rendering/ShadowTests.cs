using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Clankers.Tests.Desktop;
using Zell.Engine.Desktop;

namespace Zell.Clankers.Tests.Rendering;

[Collection(GraphicsTests.Name)]
[Trait("Needs", "Graphics")]
public sealed class ShadowTests(GraphicsThread graphics)
{
    /// <summary>Which of four cascades each of six frames draws, as digits.</summary>
    [Theory]
    [InlineData(true, new[] { 1, 1, 2, 3 }, "0123 01 012 013 012 01")]
    [InlineData(true, new[] { -1, 1, -2, 0 }, "0123 01 012 01 012 01")]
    [InlineData(false, new[] { 1, 1, 2, 3 }, "0123 0123 0123 0123 0123 0123")]
    public void CascadesAreRefreshedAtTheirRates(bool interleaved, int[] rates, string expected) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        studio.BuildYard();
        studio.Settings.Cascades = ShadowCascades.Four;
        (studio.Data.interleavedShadowCascadesUpdate, studio.Data.shadowCascadesRefreshRate) = (interleaved, rates);
        var frames = new List<string>();
        for (var i = 0; i < 6; i++)
        {
            studio.Draw();
            var refreshed = Shadows(studio).Refreshed.ToArray();
            frames.Add(string.Concat(Enumerable.Range(0, 4).Where(cascade => refreshed[cascade])));
        }

        Assert.Equal(expected, string.Join(' ', frames));
    });

    /// <summary>Its shadows would shake if the place of a kept slice followed the camera.</summary>
    [Fact]
    public void ASliceThatIsNotDrawnAgainKeepsItsPlace() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        studio.BuildYard();
        studio.Settings.Cascades = ShadowCascades.Two;
        (studio.Data.interleavedShadowCascadesUpdate, studio.Data.shadowCascadesRefreshRate) = (true, [1, 2, 1, 1]);
        studio.Draw();
        var drawn = (Matrix(0), Matrix(1), studio.Commands.GetGlobal("_CascadeShadowSplitSpheres1"));
        RenderWorld.Current.MainCamera!.Transform.Position += new Vector3(3, 0, 0);
        studio.Draw();
        Assert.NotEqual(drawn.Item1, Matrix(0));
        Assert.Equal((drawn.Item2, drawn.Item3), (Matrix(1), studio.Commands.GetGlobal("_CascadeShadowSplitSpheres1")));
        studio.Draw();
        Assert.NotEqual(drawn.Item2, Matrix(1));

        Matrix4x4 Matrix(int cascade) => studio.Commands.GetGlobalMatrix("_MainLightWorldToShadow", cascade);
    });

    [Fact]
    public void TwoCascadesNeedHalfTheHeight() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        studio.BuildYard();
        (studio.Settings.ShadowResolution, studio.Settings.Cascades) = (2048, ShadowCascades.One);
        studio.Draw();
        Assert.Equal((2048, 2048), Shadows(studio).MapSize);
        Assert.Equal(default, studio.Commands.GetGlobalMatrix("_MainLightWorldToShadow", 1));
        studio.Settings.Cascades = ShadowCascades.Two;
        studio.Draw();
        Assert.Equal((2048, 1024), Shadows(studio).MapSize);
    });

    /// <summary>Shadows fall at the same place however many cascades there are and however they are refreshed.</summary>
    [Theory]
    [InlineData(ShadowCascades.One, false)]
    [InlineData(ShadowCascades.Two, false)]
    [InlineData(ShadowCascades.Four, false)]
    [InlineData(ShadowCascades.Four, true)]
    public void ShadowsFallInEveryCascade(ShadowCascades cascades, bool interleaved) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        var box = studio.BuildYard();
        studio.Settings.Cascades = cascades;
        studio.Data.interleavedShadowCascadesUpdate = interleaved;
        studio.Draw();
        var with = studio.Draw();
        box.CastsShadows = false;
        Assert.True(Studio.Brightness(with, y: 0.38f) < Studio.Brightness(studio.Draw(), y: 0.38f) - 60);
    });

    /// <summary>However large the texels of the shadow map are, the edge of a shadow is a line and no saw.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void EdgesOfShadowsAreStraight(bool highQuality) => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        var plate = studio.BuildYard().Transform;
        plate.SetPose(new Vector3(0, 30, -15), Engine.Maths.Rotation.FromEuler(new Vector3(0, 25, 0)));   // above the camera
        plate.LocalScale = new Vector3(12, 0.2f, 12);
        studio.Settings.ShadowResolution = 64;
        studio.Data.hqSofShadowsEnabled = highQuality;
        var picture = studio.Draw();
        var edge = Enumerable.Range(24, 24).Select(row => EdgeIn(picture, row)).ToArray();
        for (var i = 3; i < edge.Length - 3; i++)
        {
            Assert.InRange(edge[i] - ((edge[i - 3] + edge[i + 3]) / 2), -0.75f, 0.75f);   // pixels; a texel is three wide
        }
    });

    [Fact]
    public void AWrongListOfRatesOrASwitchTurnsShadowsOff() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        studio.BuildYard();
        var keyword = ShaderKeyword.Of("MAIN_LIGHT_SHADOWS");
        studio.Draw();
        Assert.True(studio.Commands.IsOn(keyword));
        studio.Data.shadowCascadesRefreshRate = [1, 1];
        studio.Draw();
        Assert.False(studio.Commands.IsOn(keyword));
        studio.Data.shadowCascadesRefreshRate = [1, 1, 1, 1];
        studio.Data.disableBuiltInShadows = true;
        studio.Draw();
        Assert.False(studio.Commands.IsOn(keyword));
    });

    [Fact]
    public void OnlyWhatIsTallEnoughCastsAShadow() => graphics.Do(window =>
    {
        using var studio = new Studio(window);
        var low = studio.Block("Low", default, new Vector3(3, 0.5f, 3));
        var high = studio.Block("High", default, new Vector3(0.1f, 0.51f, 0.1f));
        low.Owner.Add<ShadowCaster>();
        ShadowsManager.instance.minimumHeightToCastShadow = 0.5f;
        high.Owner.Add<ShadowCaster>();
        Assert.Equal((false, true), (low.CastsShadows, high.CastsShadows));
        ShadowsManager.instance.minimumHeightToCastShadow = 0;
        Assert.True(low.CastsShadows);
    });

    /// <summary>Where a row of the picture, coming from the left, is half as dark as the shadow in its middle.</summary>
    private static float EdgeIn(Picture picture, int row)
    {
        var half = (Light(16) + Light(80)) / 2f;
        var column = 16;
        while (Light(column) > half)
        {
            column++;
        }

        return column - ((half - Light(column)) / (Light(column - 1) - Light(column)));

        float Light(int x) => picture[x, row].Red + picture[x, row].Green + picture[x, row].Blue;
    }

    private static ClankersMainLightShadowCasterPass Shadows(Studio studio) =>
        ((ClankersRenderer)studio.Pipeline.RendererOf(0)).MainLightShadows;
}
