using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>
/// Stands on the top object of a screen and makes the screen's controls known to the states inside it, by the names of their
/// objects.
/// </summary>
public class DynamicDataAutoRegister : StateLogicBehaviour
{
    /// <summary>Whether everything below this object is registered, rather than what the file lists.</summary>
    public bool RefreshEntitiesOnStateAttached { get; set; }

    public DynamicDataAutoRegisteredBehaviour[] BehavioursToRegister { get; set; } = [];

    /// <summary>Something that was registered is gone.</summary>
    internal bool NeedsRefresh { get; set; }

    public override void StateAttached(IStateLogicInterface owner)
    {
        base.StateAttached(owner);
        if (RefreshEntitiesOnStateAttached)
        {
            RefreshAttachedEntities();
        }
    }

    public override void StateEnter(int inPortIndex)
    {
        if (NeedsRefresh)
        {
            RefreshAttachedEntities();
        }

        foreach (var behaviour in BehavioursToRegister)
        {
            behaviour.RegisterDynamicData(StateOwner);
        }
    }

    /// <summary>Finds everything on this object and below it that is to be registered, even if it is switched off.</summary>
    public void RefreshAttachedEntities()
    {
        NeedsRefresh = false;
        BehavioursToRegister = [.. Owner.GetAllInChildren<DynamicDataAutoRegisteredBehaviour>(includeInactive: true)];
    }
}

/// <summary>Makes its object known to a screen's states.</summary>
public abstract class DynamicDataAutoRegisteredBehaviour : Behaviour
{
    public abstract void RegisterDynamicData(IStateLogicInterface owner);

    protected override void OnDestroy()
    {
        if (Owner.GetInParents<DynamicDataAutoRegister>() is { } register)
        {
            register.NeedsRefresh = true;
        }
    }
}
