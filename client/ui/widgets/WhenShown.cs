using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Calls somebody each time its object is switched on, as timelines do it.</summary>
public sealed class WhenShown : Behaviour
{
    public SceneEvent Event { get; set; } = new();

    protected override void OnEnable() => Event.Invoke();
}
