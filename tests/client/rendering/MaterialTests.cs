/*
 * Checks that content can name a shared material, that an unknown name is reported together with
 * its source, and that a copy can be changed without touching the shared material.
 */
using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Rendering;

public sealed class MaterialTests
{
    [Fact]
    public void ContentNamesMaterials()
    {
        using var runtime = new Runtime();
        var renderer = new SceneObject("Thing").Add<MeshRenderer>();
        new ObjectReader().Fill(renderer, JsonValue.Parse("""{ "material": "bubble" }"""u8.ToArray(), "thing.json"));
        // Same, not merely equal: the name leads to the shared instance, so changing it through
        // one renderer would change Materials.Bubble.
        Assert.Same(Materials.Bubble, renderer.Material);
        var unknown = Assert.Throws<ContentException>(() =>
            new ObjectReader().Fill(renderer, JsonValue.Parse("""{ "material": "cheese" }"""u8.ToArray(), "thing.json")));
        Assert.Contains("thing.json", unknown.Message);
        Assert.Contains("'cheese'", unknown.Message);
    }

    [Fact]
    public void ACopyChangesAlone()
    {
        var copy = Materials.Bubble.Copy();
        copy.Set("_FillAmount", 0.4f);
        // A single number lands in X of the vector that Get returns.
        Assert.Equal((0.4f, 0f), (copy.Get("_FillAmount").X, Materials.Bubble.Get("_FillAmount").X));
        Assert.Equal(new Vector4(1, 0, 0, 0), copy.Get("_Strength"));
    }
}
