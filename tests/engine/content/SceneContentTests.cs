using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Content;

public sealed class SceneContentTests : ContentFixture
{
    private const string Wheel = """{"name": "wheel", "behaviours": [{"type": "Hub", "size": 2}]}""";

    private const string Car = """
        {
          "name": "car", "tag": "Vehicle", "layer": 3, "rotation": [0, 90, 0],
          "behaviours": [{"type": "Hub", "target": "axle/left", "other": "axle/left", "place": [1, 2, 3]}],
          "children": [{"name": "axle", "children": [
            {"name": "left", "template": "wheel", "behaviours": [{"type": "Hub", "target": "../.."}]}]}]
        }
        """;

    [Fact]
    public void ATemplateComesToLifeAsItsFileSays()
    {
        Write("SceneObject", "wheel", Wheel);
        Write("SceneObject", "car", Car);
        var load = Open().Instantiate("car");
        var car = load.Now();
        var wheel = car.Transform.Find("axle/left")!.Owner;
        Assert.Equal(("car (copy)", "Vehicle", 3), (car.Name, car.Tag, car.Layer));
        Assert.Equal(Vector3.UnitX, car.Transform.Forward, (expected, actual) => Vector3.Distance(expected, actual) < 1e-5f);
        var hub = car.GetRequired<Hub>();
        Assert.Equal((wheel, wheel.Get<Hub>(), new Vector3(1, 2, 3)), (hub.Target, hub.Other, hub.Place));
        Assert.Equal((2, car), (wheel.Get<Hub>()!.Size, wheel.Get<Hub>()!.Target));
        Assert.True(wheel.Get<Hub>()!.IsRunning);

        load.Release();
        Assert.False(car.IsAlive);
    }

    [Fact]
    public void AnInstanceThatGoesWithWhatItHangsBelowGivesBackItsTemplate()
    {
        Write("SceneObject", "wheel", Wheel);
        var car = new SceneObject("car");
        var load = Open().Load<SceneObject>("wheel");
        var template = load.Now();
        var wheel = Runtime.Content.Instantiate("wheel", car).Now();
        load.Release();
        Assert.True(template.IsAlive);

        car.Destroy();
        Runtime.RunFrame(0);
        Assert.False(template.IsAlive);
        Assert.False(Runtime.Content.ReleaseInstance(wheel));
    }

    [Fact]
    public void AnObjectMayHaveTheSameBehaviourTwice()
    {
        Write("SceneObject", "pair", """{"name": "pair", "behaviours": [{"type": "Hub", "size": 1}, {"type": "Hub", "size": 2}]}""");
        Write("SceneObject", "other", """{"name": "other", "template": "pair", "behaviours": [{"type": "Hub"}, {"type": "Hub", "size": 3}]}""");
        var other = Open().Instantiate("other").Now();
        Assert.Equal([1, 3], other.GetAll<Hub>().Select(hub => hub.Size));
    }

    [Fact]
    public void ASceneIsLoadedBesideTheOthersAndGoesWithItsOperation()
    {
        Write("SceneObject", "wheel", Wheel);
        Write("Scene", "levels/roof", """
            {"objects": [{"name": "a", "behaviours": [{"type": "Hub", "target": "../b"}]}, {"name": "b", "template": "wheel"}]}
            """);
        var load = Open().LoadScene("levels/roof");
        Runtime.RunFrame(0);
        var scene = Runtime.Scenes.Find("roof")!;
        Assert.Same(scene, load.Result);
        Assert.Same(scene.Roots[1], scene.Roots[0].Get<Hub>()!.Target);
        Assert.NotSame(scene, Runtime.Scenes.ActiveScene);
        load.Release();
        Assert.Null(Runtime.Scenes.Find("roof"));
    }

    [Fact]
    public void KeysOfTheInterfaceAreContentToo()
    {
        Write("CanvasShape", "icons/next", """{"drawing": "s4.4 M9 4.5L16.5 12L9 19.5"}""");
        Write("SceneObject", "menu", """
            {"name": "menu", "rect": {"anchorMin": [0, 0], "anchorMax": [1, 1], "size": [0, 0]}, "children": [{
              "name": "play", "rect": {"anchor": [1, 0], "position": [-32, 24], "size": [304, 128]},
              "behaviours": [{"type": "Button", "plastic": "Main", "text": "PLAY", "icon": "icons/next", "color": "#FF7A2F80"}]}]}
            """);
        var canvas = CanvasRoot.Create("canvas");
        var button = Open().Instantiate("menu", canvas.Owner).Now().GetInChildren<Button>()!;
        Assert.Equal((Plastic.Main, "PLAY", "s4.4 M9 4.5L16.5 12L9 19.5"), (button.Plastic, button.Text, button.Icon!.Drawing));
        Assert.Equal(0xFF7A2Fu, button.Color.ToArgb() & 0xFFFFFF);
        Assert.Equal(new Vector3(1248, 24, 0), button.Transform.Position);
    }

    [Fact]
    public void AMissingPictureLeavesAMarkAndTheRestIsThere()
    {
        Write("SceneObject", "menu", """
            {"name": "menu", "rect": {}, "behaviours": [
              {"type": "Button", "text": "PLAY", "icon": "icons/nowhere"}]}
            """);
        Runtime.Content.RegisterStandIn(CanvasShape.Missing);
        var button = Open().Instantiate("menu").Now().GetRequired<Button>();
        Assert.Equal((CanvasShape.Missing, "PLAY"), (button.Icon, button.Text));
        Assert.StartsWith("menu.json, line 2: No content has the key 'icons/nowhere'.", Assert.Single(TakeErrors()));
    }

    [Theory]
    [InlineData("""{"name": "a", "behaviours": [{"type": "Wing"}]}""", "There is no behaviour 'Wing'.")]
    [InlineData("""{"name": "a", "behaviours": [{"type": "Label"}]}""", "A Label covers a rectangle, but 'a' has no \"rect\".")]
    [InlineData("""{"name": "a", "behaviours": [{"type": "Hub", "target": "b"}]}""", "'a' has no child 'b'. It has none.")]
    [InlineData("""{"name": "a", "children": [{"name": "b"}, {"name": "c", "behaviours": [{"type": "Hub", "target": "../b/d"}]}]}""", "'b' has no child 'd'.")]
    [InlineData("""{"name": "a", "wings": 2}""", "A scene object has no 'wings'.")]
    public void AFaultyTemplateLeavesNothingBehind(string text, string message)
    {
        Write("SceneObject", "faulty", text);
        var load = Open().Instantiate("faulty");
        Runtime.RunFrame(0);
        Assert.StartsWith($"faulty.json, line 1: {message}", TakeErrors().Single());
        Assert.Null(load.Result);
        Assert.Empty(Runtime.Scenes.ActiveScene.Roots);
    }

    public sealed class Hub : Behaviour
    {
        public SceneObject? Target;
        public Hub? Other;
        public Vector3 Place;

        public float Size { get; set; }
    }
}
