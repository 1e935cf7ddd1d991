using Zell.Engine.Scenes;

namespace Zell.Autos;

/// <summary>Something that moves, colours or switches by itself while it is active.</summary>
public abstract class AutoBehaviour : Behaviour
{
    public bool active;

    public virtual void StartAction() => active = true;

    public virtual void StopAction() => active = false;
}
