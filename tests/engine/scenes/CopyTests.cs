using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Scenes;

public sealed class CopyTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void InnerReferencesOfACopyPointIntoTheCopy()
    {
        var outside = new SceneObject("outside");
        var template = SceneObject.CreateTemplate("car");
        var wheel = new SceneObject("wheel", template);
        var links = template.Add<Links>();
        links.Wheel = wheel;
        links.Target = outside;
        links.Places = [wheel.Transform, outside.Transform];
        links.Part = new Part { Owner = links, Size = 3 };
        Assert.False(links.Awoke);

        var copy = SceneObject.Instantiate(template);
        var copied = copy.GetRequired<Links>();
        var copiedWheel = copy.Transform.GetChild(0);
        Assert.True(copied.Awoke);
        Assert.Same(copiedWheel.Owner, copied.Wheel);
        Assert.Same(outside, copied.Target);
        Assert.Equal([copiedWheel, outside.Transform], copied.Places);
        Assert.NotSame(links.Part, copied.Part);
        Assert.Same(copied, copied.Part!.Owner);
        Assert.Equal(3, copied.Part.Size);
        Assert.Same(runtime.Scenes.ActiveScene, copy.Scene);
        Assert.Equal(template.Id, copy.TemplateId);
        Assert.Equal(template.Id, SceneObject.Instantiate(copy).TemplateId);
    }

    [Fact]
    public void ACopyOfSomethingSwitchedOffSleeps()
    {
        var template = SceneObject.CreateTemplate("car");
        template.Add<Links>();
        template.SetActive(false);
        var copy = SceneObject.Instantiate(template);
        Assert.False(copy.GetRequired<Links>().Awoke);
        copy.SetActive(true);
        Assert.True(copy.GetRequired<Links>().Awoke);
    }

    public sealed class Links : Behaviour
    {
        public SceneObject? Wheel;
        public SceneObject? Target;
        public List<Transform> Places = [];

        public Part? Part { get; set; }

        public bool Awoke { get; private set; }

        protected override void OnAwake() => Awoke = true;
    }

    [Authored]
    public sealed class Part
    {
        public Links? Owner;
        public float Size;
    }
}
