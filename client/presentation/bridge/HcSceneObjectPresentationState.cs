using System.Runtime.CompilerServices;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Opens the presentation of a session: it owns the scene of everything that shows the session's world, and knows where the scene
/// objects of each kind of entity are found. It comes before all other states of the presentation.
/// </summary>
public sealed class HcSceneObjectPresentationState : HcSessionStateGroup
{
    private const string PresentationSceneNameFormat = "{0} [Scene Objects]";

    private static readonly ConditionalWeakTable<Scene, StrongBox<int>> InjectionSceneRefCounts = [];

    private readonly Dictionary<Type, ProviderEntry> sceneObjectProviders = [];
    private readonly Borrowed borrowed = new();

    public HcSceneObjectPresentationState()
    {
    }

    public HcSceneObjectPresentationState(params IHcSessionState[] childStates) : base(childStates)
    {
    }

    /// <summary>Where scene objects go that belong to the session.</summary>
    public Scene InjectionScene { get; private set; } = null!;

    public override void InitState(IHcSession session)
    {
        var scenes = Runtime.Current.Scenes;
        var name = string.Format(PresentationSceneNameFormat, session.SimulationWorld.Name);
        InjectionScene = scenes.Find(name) ?? scenes.Create(name);
        InjectionSceneRefCounts.GetOrCreateValue(InjectionScene).Value++;
        session.QueueWorldModifier((_, context) =>
        {
            borrowed.System<HcSceneObjectPresentationGroup>(context).InjectionScene = InjectionScene;
            borrowed.System<HcEntitySceneObjectInterpolationSystem>(context);
        });
        base.InitState(session);
    }

    public override void DestroyState(IHcSession session)
    {
        if (--InjectionSceneRefCounts.GetOrCreateValue(InjectionScene).Value == 0)
        {
            // What goes with the match bursts, splashes and shines as it does when it is taken: nobody must see that on the next screen.
            var effects = RenderWorld.Current.Effects;
            Runtime.Current.Scenes.Unload(InjectionScene, effects.Clear);
        }

        borrowed.Return(session);
        base.DestroyState(session);
    }

    /// <summary>Says where the scene objects of a kind are. Several may say so, and it holds until the last has taken it back.</summary>
    /// <typeparam name="T">The marker of the kind.</typeparam>
    public void RegisterSceneObjectProvider<T>(IHcEntitySceneObjectsProvider provider) where T : IComponent =>
        sceneObjectProviders[typeof(T)] = new ProviderEntry(provider, sceneObjectProviders.GetValueOrDefault(typeof(T)).ReferenceCount + 1);

    public void UnregisterSceneObjectProvider<T>() where T : IComponent
    {
        if (sceneObjectProviders.TryGetValue(typeof(T), out var entry) && entry.ReferenceCount > 1)
        {
            sceneObjectProviders[typeof(T)] = entry with { ReferenceCount = entry.ReferenceCount - 1 };
        }
        else
        {
            sceneObjectProviders.Remove(typeof(T));
        }
    }

    /// <summary>A view of the scene objects of a kind; nothing while nobody shows that kind.</summary>
    public HcSceneObjectAccessor? GetSceneObjectAccessorForType<T>() where T : IComponent =>
        sceneObjectProviders.TryGetValue(typeof(T), out var entry) ? new HcSceneObjectAccessor(entry.Provider) : null;

    private readonly record struct ProviderEntry(IHcEntitySceneObjectsProvider Provider, int ReferenceCount);
}

public sealed class HcSceneObjectPresentationStateFactory : HcSessionStateGroupFactory
{
    public override IHcSessionState Create() => new HcSceneObjectPresentationState(CreateChildStates());
}
