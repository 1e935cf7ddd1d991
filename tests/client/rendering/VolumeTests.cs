using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Rendering;

public sealed class VolumeTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly VolumeStack stack = new();

    public void Dispose() => runtime.Dispose();

    private static Volume Add(float start, float priority = 0, Action<Volume>? change = null)
    {
        var fog = new FogPrimaryComponent();
        (fog.Start.Value, fog.Start.IsOverridden) = (start, true);
        var volume = new SceneObject("Volume").Add<Volume>();
        (volume.Profile, volume.Priority) = (new VolumeProfile { Components = [fog] }, priority);
        change?.Invoke(volume);
        return volume;
    }

    private FogPrimaryComponent? At(float x, int layers = Layers.All)
    {
        stack.Update(RenderWorld.Current.Volumes, new Vector3(x, 0, 0), layers);
        return stack.Find<FogPrimaryComponent>();
    }

    [Fact]
    public void HigherPrioritiesHaveTheLastWord()
    {
        Add(30, priority: 2);
        Add(10, priority: 1);
        Assert.Equal(30, At(0)!.Start.Value);
    }

    /// <summary>A box of 10 m around the origin that fades over 4 m, above a global volume.</summary>
    [Theory]
    [InlineData(4.9f, 100)]
    [InlineData(7, 60)]     // halfway out
    [InlineData(9.5f, 20)]
    public void ABoxFadesOutAroundIt(float x, float expected)
    {
        Add(20);
        Add(100, priority: 1, volume => (volume.IsGlobal, volume.Size, volume.BlendDistance) = (false, new Vector3(10), 4));
        Assert.Equal(expected, At(x)!.Start.Value, 2);
    }

    [Fact]
    public void OnlyWhatAVolumeOverridesCounts()
    {
        Add(10);
        var second = Add(50, priority: 1);
        var fog = second.Profile!.Find<FogPrimaryComponent>()!;
        (fog.End.Value, fog.End.IsOverridden, fog.Start.IsOverridden) = (80, true, false);
        Assert.Equal((10f, 80f), (At(0)!.Start.Value, At(0)!.End.Value));
    }

    [Fact]
    public void WhatIsSwitchedOffIsNotFelt()
    {
        var volume = Add(10);
        Assert.NotNull(At(0));
        Assert.Null(At(0, layers: 2));
        volume.Profile!.Components[0].Active = false;
        Assert.Null(At(0));
        volume.Profile.Components[0].Active = true;
        volume.Weight = 0;
        Assert.Null(At(0));
        volume.Weight = 1;
        volume.Owner.SetActive(false);
        Assert.Null(At(0));
    }

    [Fact]
    public void AProfileIsWrittenAsPlainValues()
    {
        var json = JsonValue.Parse("""
            { "components": [
                { "type": "FogPrimaryComponent", "start": 75, "color": [1, 0.5, 0.25, 1] },
                { "type": "ClankersDepthOfField", "mode": "Bokeh", "aperture": 99 } ] }
            """u8.ToArray(), "air.json");
        var volume = Add(0);
        volume.Profile = new ObjectReader().Read<VolumeProfile>(json);
        var fog = At(0)!;
        Assert.Equal((75f, new Vector4(1, 0.5f, 0.25f, 1)), (fog.Start.Value, fog.Color.Value));
        Assert.Equal(32, stack.Find<ClankersDepthOfField>()!.aperture.Value);   // as far as it goes
    }
}
