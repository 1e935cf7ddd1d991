using Zell.Engine.Scenes;

namespace Zell.Debugging;

/// <summary>A behaviour whose marked members developers find in their menu as long as it is there.</summary>
public abstract class AutoRegisterBehaviour : Behaviour
{
    protected override void OnAwake() => DebugMembers.Current.Add(this);

    protected override void OnDestroy() => DebugMembers.Current.Remove(this);
}
