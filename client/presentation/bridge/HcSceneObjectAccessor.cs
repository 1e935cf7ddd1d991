using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// A view of the scene objects of one kind of entity, for code that lives longer than a session may. It is looked through between
/// <see cref="Begin"/>, which may say no, and <see cref="End"/>.
/// </summary>
public sealed class HcSceneObjectAccessor
{
    /// <summary>What to hold before the first <see cref="HasChanged"/>, so that it tells of a change.</summary>
    public const ulong InvalidVersion = uint.MaxValue;

    private readonly WeakReference<IHcEntitySceneObjectsProvider> providerReference;
    private IHcEntitySceneObjectsProvider? tempReference;

    internal HcSceneObjectAccessor(IHcEntitySceneObjectsProvider provider) => providerReference = new(provider);

    private IHcEntitySceneObjectsProvider Provider => tempReference ?? throw new InvalidOperationException("Begin() comes first.");

    /// <summary>Whether the kind is still shown. If not, nothing else may be asked.</summary>
    public bool Begin() => providerReference.TryGetTarget(out tempReference);

    public void End() => tempReference = null;

    /// <summary>Whether scene objects came or went since the caller's version.</summary>
    public bool HasChanged(ulong yourVersion, out ulong updatedVersion)
    {
        updatedVersion = Provider.Version;
        return yourVersion != updatedVersion;
    }

    /// <summary>All of them; to be used up before the next frame.</summary>
    public ReadOnlySpan<HcEntitySceneObject> GetSceneObjectEntityArray() => Provider.EntitySceneObjects;

    /// <summary>The first that belongs to the player; the null entity and no object when there is none.</summary>
    public HcEntitySceneObject GetSceneObjectEntityOwnedByPlayer(Entity playerEntity)
    {
        foreach (var shown in Provider.EntitySceneObjects)
        {
            if (Provider.HasEntityComponent<OwnedByHalcyonPlayer>(shown)
                && Provider.GetEntityComponent<OwnedByHalcyonPlayer>(shown).playerEntity == playerEntity)
            {
                return shown;
            }
        }

        return default;
    }

    /// <summary>Fills the list with a behaviour of each scene object, in their order; nothing for one that has none.</summary>
    public void GetComponents<T>(List<T?> outComponents) where T : Behaviour
    {
        outComponents.Clear();
        foreach (var shown in Provider.EntitySceneObjects)
        {
            outComponents.Add(shown.sceneObject!.Get<T>());
        }
    }

    public ref readonly T GetEntityComponent<T>(Entity entity) where T : IComponent => ref Provider.GetEntityComponent<T>(entity);

    public bool HasEntityComponent<T>(Entity entity) where T : IComponent => Provider.HasEntityComponent<T>(entity);

    public Buffer<T> GetEntityBuffer<T>(Entity entity) where T : struct => Provider.GetEntityBuffer<T>(entity);
}
