using Orvane.Core;
using Zell.Engine.Scenes;

namespace Orvane.Injection;

public interface IContextRoot;

/// <summary>No container has the name, or another one has it already.</summary>
public class ContextRootException(string message) : Exception(message);

/// <summary>Whom a <see cref="SceneInjector"/> beside a context injects.</summary>
public enum BehaviourInjectionType
{
    Manual,

    /// <summary>Behaviours on the context's object and below.</summary>
    Children,

    /// <summary>All loaded behaviours.</summary>
    BaseType,
}

/// <summary>
/// Gives containers a home in a scene. They are found by name from everywhere and go when the context's object is destroyed,
/// unless they were added to stay.
/// </summary>
public abstract class ContextRoot : Behaviour, IContextRoot
{
    private static readonly PerEngine<List<InjectionContainerData>> Containers = new();

    public BehaviourInjectionType InjectionType { get; set; }

    /// <summary>The full name of the class whose behaviours a <see cref="SceneInjector"/> injects.</summary>
    public string BaseBehaviourTypeName { get; set; } = typeof(Behaviour).FullName!;

    /// <summary>The containers of all contexts, the oldest first.</summary>
    internal static List<InjectionContainerData> ContainersData => Containers.Value;

    public static bool HasContainer(object identifier) => ContainersData.Exists(data => Equals(data.Container.Identifier, identifier));

    /// <summary>The first container of that name.</summary>
    public static InjectionContainer GetContainerByIdentifier(object identifier) => FindContainer(identifier)
        ?? throw new ContextRootException($"The container identifier: {identifier} do not exist in the ContextRoot.");

    /// <summary>The first container of that name, if there is one.</summary>
    public static InjectionContainer? FindContainer(object identifier)
    {
        foreach (var data in ContainersData)
        {
            if (Equals(data.Container.Identifier, identifier))
            {
                return data.Container;
            }
        }

        return null;
    }

    public virtual InjectionContainer AddContainer(InjectionContainer container) => AddContainer(container, false);

    /// <param name="container">A container with a name of its own.</param>
    /// <param name="neverDestroy">Whether the container outlives this context.</param>
    public virtual InjectionContainer AddContainer(InjectionContainer container, bool neverDestroy)
    {
        if (ContainersData.Exists(data => Equals(data.Container.Identifier, container.Identifier)))
        {
            throw new ContextRootException($"The container identifier: {container.Identifier} already exist in the ContextRoot.");
        }

        ContainersData.Add(new InjectionContainerData(container, neverDestroy, this));
        return container;
    }

    /// <summary>Creates and adds the containers and writes their bindings; called when the object wakes up.</summary>
    protected abstract void SetupContainers();

    /// <summary>Resolves and starts what the context needs; called before the first frame.</summary>
    protected abstract void Init();

    protected override void OnAwake()
    {
        SetupContainers();
        for (var i = 0; i < ContainersData.Count; i++)
        {
            ContainersData[i].Container.Init();
        }
    }

    protected override void OnStart() => Init();

    protected override void OnDestroy()
    {
        foreach (var data in ContainersData.FindAll(data => data.Owner == this && !data.NeverDestroy))
        {
            data.Container.Dispose();
            ContainersData.Remove(data);
        }
    }

    internal sealed record InjectionContainerData(InjectionContainer Container, bool NeverDestroy, IContextRoot Owner);
}
