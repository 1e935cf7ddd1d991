using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Scenes;

public sealed class SceneEventTests : IDisposable
{
    private readonly Runtime runtime = new();

    public void Dispose() => runtime.Dispose();

    [Fact]
    public void WiredCallsRunInOrderAndFollowACopy()
    {
        var template = SceneObject.CreateTemplate("hud");
        var lamp = template.Add<Lamp>();
        lamp.Pressed = new SceneEvent
        {
            Calls =
            [
                new SceneCall { Target = template, Method = "Blink" },
                new SceneCall { Target = template, Method = "Dim" },
                new SceneCall { Target = template, Method = "Dim", Value = 7 },
                new SceneCall { Target = template, Method = "Missing" },
                new SceneCall { Target = template, Method = "SetActive", Value = 0 },
            ],
        };
        var copy = SceneObject.Instantiate(template).GetRequired<Lamp>();
        copy.Pressed!.Invoke(3);
        Assert.Equal(["blink", "dim 3", "dim 7"], copy.Heard);
        Assert.False(copy.Owner.IsActive);
        Assert.Empty(lamp.Heard);
    }

    public sealed class Lamp : Behaviour
    {
        public List<string> Heard { get; } = [];

        public SceneEvent? Pressed { get; set; }

        public void Blink() => Heard.Add("blink");

        public void Dim(float amount) => Heard.Add($"dim {amount}");
    }
}
