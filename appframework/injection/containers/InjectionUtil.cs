using Zell.Engine.Scenes;

namespace Orvane.Injection;

public static class InjectionUtil
{
    /// <summary>Injects an object from the container of that name. The name may be left out while there is only one container.</summary>
    public static void Inject(object target, object? identifier = null)
    {
        var containers = ContextRoot.ContainersData;
        if (containers.Count == 0)
        {
            throw new InvalidOperationException("No containers found in the ContextRoot");
        }

        if (identifier is null && containers.Count > 1)
        {
            throw new InvalidOperationException("you have to specify a container identifier in a context with more than one container");
        }

        var container = identifier is null ? containers[0].Container : ContextRoot.GetContainerByIdentifier(identifier);
        container.Inject(target);
    }
}

public static class BehaviourInjectionExtension
{
    /// <inheritdoc cref="InjectionUtil.Inject"/>
    public static void Inject(this Behaviour behaviour, object? identifier = null) => InjectionUtil.Inject(behaviour, identifier);
}

/// <summary>A behaviour that injects itself from the only container.</summary>
public abstract class InjectableBehaviour : Behaviour
{
    protected override void OnAwake() => this.Inject();
}
