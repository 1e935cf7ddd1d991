using Zell.Engine.Scenes;

namespace Zell.Clankers.Quality;

/// <summary>Hands the volumes of a scene to the profiles.</summary>
public sealed class ProfileManagerScene : Behaviour
{
    public ProfileManagerSceneConfiguration? config { get; set; }

    protected override void OnStart() => ProfileManager.instance.sceneConfiguration = config;
}
