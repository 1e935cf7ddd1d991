using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets go of something that came with its object, and stays where it is when that moves on.</summary>
public sealed class UnAttachChild : Behaviour
{
    public SceneObject? objectToUnAttach;

    /// <summary>Whether it ends with its former owner.</summary>
    public bool manageObjectLife = true;

    protected override void OnStart() => objectToUnAttach.OrNull()?.Transform.SetParent(null);

    protected override void OnDestroy()
    {
        if (manageObjectLife)
        {
            objectToUnAttach.OrNull()?.Destroy();
        }
    }
}
