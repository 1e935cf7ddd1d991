using System.Numerics;
using Zell.Clankers.Presentation;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;
using static Zell.Clankers.Presentation.EffectController;

namespace Zell.Clankers.Tests.Presentation;

public sealed class EffectSpawnTests : IDisposable
{
    private readonly Runtime runtime = new();
    private readonly SceneObject template = SceneObject.CreateTemplate("effect");
    private readonly EffectSpawnController effects = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void AnEffectWaitsLivesAndEnds()
    {
        Spawn(delay: 0.5f, duration: 1);
        var effect = Shown()[0];
        string[] expected = ["off", "on", "on", "on", "on", "gone"];
        foreach (var state in expected)
        {
            effects.UpdateEffects(0.25f);
            Assert.Equal(state, !effect.IsAlive ? "gone" : effect.IsActive ? "on" : "off");
        }

        Assert.Equal(0, effects.Count);
    }

    [Fact]
    public void BookmarkedEffectsStopTogetherAndTheOthersGoOn()
    {
        Spawn(duration: -1);
        Spawn(duration: -1);
        effects.SetBookmarkToLatestSpawnedEffect(7);
        Spawn(duration: 0.5f);
        effects.SetBookmarkToLatestSpawnedEffect(7);
        effects.UpdateEffects(1);
        Assert.Equal(2, effects.Count);
        effects.StopBookmarkedEffects(7);
        Assert.Equal(1, effects.Count);
        effects.UpdateEffects(100);
        Assert.Equal(1, effects.Count);
    }

    [Fact]
    public void AnEffectLeftBehindStandsWhereItsPlaceWas()
    {
        var first = new SceneObject("player").Add<AutoManagedEffectsController>();
        runtime.RunFrame(0.01f);
        var place = new SceneObject("place");
        place.Transform.SetPose(new Vector3(5, 0, 0), Quaternion.FromEuler(0, 90, 0));
        var spawner = place.Add<AutoMangedEffectSpawner>();
        (spawner.spawnEvent, spawner.effectPrefab, spawner.offset) = (AutoMangedEffectSpawner.SpawnEvent.Custom, template, Vector3.UnitX);
        (spawner.parent, spawner.parentUsage) = (place.Transform, AutoMangedEffectSpawner.ParentUsage.UseParentTransformAsPlacer);
        spawner.SpawnEffect();
        Assert.InRange(Vector3.Distance(new Vector3(5, 0, -1), Shown()[0].Transform.Position), 0, 0.001f);
        Assert.Null(Shown()[0].Parent);

        // A new scene's player takes over before the old one is gone.
        new SceneObject("next player").Add<AutoManagedEffectsController>();
        runtime.RunFrame(0.01f);
        first.Owner.Destroy();
        runtime.RunFrame(0.01f);
        spawner.SpawnEffect();
        Assert.Single(Shown());
    }

    private List<SceneObject> Shown() =>
        [.. runtime.Scenes.ActiveScene.Roots.Where(root => root.Name == "effect" && root.IsAlive)];

    private void Spawn(float delay = 0, float duration = 1) =>
        effects.SpawnEffect(template, null, AttachToParentOptions.ResetTransform, Vector3.Zero, Quaternion.Identity, delay, duration);
}
