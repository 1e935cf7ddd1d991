using Orvane.Flow;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Shows that there is music, beside whatever else is on the screen.</summary>
public sealed class MusicState : StateLogic
{
    private LoadOperation<SceneObject>? chip;

    public override void StateEnter(int inPortIndex) => chip = Runtime.Current.Content.Instantiate("objects/screens/music");

    public override void StateExit(int? exitPoint) => chip?.Release();
}
