using Zell.Engine.Scenes;

namespace Zell.Engine;

/// <summary>The services that every engine has, made in this order and ended in the opposite one.</summary>
public sealed partial class Runtime
{
    public SceneManager Scenes { get; private set; } = null!;

    /// <summary>Step routines that belong to no scene object.</summary>
    public Routines Routines { get; private set; } = null!;

    partial void CreateServices()
    {
        Scenes = new SceneManager(Loop, Time);
        Routines = new Routines(this);
    }

    partial void DisposeServices()
    {
        Scenes.Quit();
        Routines.StopAll();
    }
}
