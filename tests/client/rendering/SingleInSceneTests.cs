using Zell.Clankers.Rendering;
using Zell.Clankers.Tests.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Rendering;

/// <summary>Things of which a scene has one at a time, and the switches that quality has for what only decorates.</summary>
public sealed class SingleInSceneTests : ContentFixture
{
    [Fact]
    public void ASecondProjectorReplacesTheFirst()
    {
        var (first, second) = (new SceneObject("First").Add<ClankersProjector>(), new SceneObject("Second").Add<ClankersProjector>());
        Runtime.RunFrame(0);
        Assert.Same(second, ProjectorManager.instance.RegisteredProjector);
        Assert.False(first.Enabled);

        first.Enabled = true;
        Assert.Same(first, ProjectorManager.instance.RegisteredProjector);
        first.Enabled = false;
        Assert.False(ProjectorManager.instance.HasProjector);
    }

    [Fact]
    public void SmallDetailsGoAndComeWithTheQuality()
    {
        DetailsManager.instance.smallDetailsVisible = false;
        var plant = new SceneObject("Plant");
        var seen = plant.Add<MeshRenderer>();
        plant.Add<SmallDetail>();
        Runtime.RunFrame(0);
        Assert.True(seen.IsForcedOff);

        DetailsManager.instance.smallDetailsVisible = true;
        Assert.False(seen.IsForcedOff);
    }
}
