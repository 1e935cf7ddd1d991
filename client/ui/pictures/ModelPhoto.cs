using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Shows a picture of a thing of the game.</summary>
public sealed class ModelPhoto : Photo
{
    public ModelPhoto() => IsWhole = true;

    public SceneObject? Template { get; set; }

    public SceneObject? Pilot { get; set; }

    protected override void OnAwake()
    {
        if (Template is not null)
        {
            Picture = ModelPictures.Of(Template, Pilot);
        }
    }
}
