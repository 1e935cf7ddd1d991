using Zell.Engine;
using Zell.Engine.Scenes;

namespace Orvane.Injection;

/// <summary>Stands behind a <see cref="ContextRoot"/> on the same object and injects the behaviours that it names.</summary>
public class SceneInjector : Behaviour
{
    protected override void OnAwake()
    {
        var context = Owner.GetRequired<ContextRoot>();
        if (context.InjectionType == BehaviourInjectionType.Manual)
        {
            return;
        }

        var name = context.BaseBehaviourTypeName;
        var baseType = name == typeof(Behaviour).FullName ? typeof(Behaviour) : TypeUtils.GetType(name);
        if (baseType is null)
        {
            throw new InjectorException($"There is no class \"{name}\" to inject the behaviours of.");
        }

        if (context.InjectionType == BehaviourInjectionType.Children)
        {
            InjectAll(Owner, baseType, behaviour => behaviour is not (SceneInjector or ContextRoot));
            return;
        }

        foreach (var root in Runtime.Current.Scenes.Loaded.SelectMany(scene => scene.Roots).ToList())
        {
            InjectAll(root, baseType, _ => true);
        }
    }

    private static void InjectAll(SceneObject top, Type baseType, Func<Behaviour, bool> isWanted)
    {
        foreach (var behaviour in top.GetAllInChildren<Behaviour>(includeInactive: true))
        {
            if (baseType.IsInstanceOfType(behaviour) && isWanted(behaviour))
            {
                behaviour.Inject();
            }
        }
    }
}
