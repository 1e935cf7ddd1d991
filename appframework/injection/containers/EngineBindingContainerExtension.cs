/*
 * Listens to two events of a container. Before a binding is added, it refuses one whose value is a
 * behaviour class; when a binding is evaluated, it turns a SceneObjectBinding or TemplateBinding
 * into the real object. For singletons that object replaces the description in the binding, so the
 * search or copy happens once.
 */
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Orvane.Injection;

/// <summary>Lets a container bind to parts of scenes and to templates.</summary>
public class EngineBindingContainerExtension : IContainerExtension
{
    public void Init(InjectionContainer container)
    {
    }

    public void OnRegister(InjectionContainer container)
    {
        container.BeforeAddBinding += OnBeforeAddBinding;
        container.BindingEvaluation += OnBindingEvaluation;
    }

    public void OnUnregister(InjectionContainer container)
    {
        container.BeforeAddBinding -= OnBeforeAddBinding;
        container.BindingEvaluation -= OnBindingEvaluation;
    }

    /// <summary>Behaviours live on scene objects, so a container can't construct them.</summary>
    private static void OnBeforeAddBinding(Binder source, ref BindingInfo binding)
    {
        if (binding.Value is Type type && type.IsSubclassOf(typeof(Behaviour)))
        {
            throw new BindingException(
                $"The behaviour \"{type}\" cannot be resolved directly: bind an existing instance, a scene object or a template.");
        }
    }

    /// <summary>
    /// Null means that there is no answer from here. A singleton's binding comes to that case too
    /// after its first evaluation, as its value is then the object itself.
    /// </summary>
    private static object? OnBindingEvaluation(Injector source, ref BindingInfo binding) => binding.Value switch
    {
        SceneObjectBinding wanted => Evaluate(binding, wanted),
        TemplateBinding wanted => Evaluate(binding, wanted),
        _ => null,
    };

    private static object Evaluate(BindingInfo binding, SceneObjectBinding wanted)
    {
        // With neither an object nor a name to go by, a new scene object is made, named after the
        // bound type, and the wanted behaviour is added to it.
        if (wanted is { SceneObject: null, Name: null or "" })
        {
            return Keep(binding, new SceneObject(binding.Type.Name).Add(wanted.Type));
        }

        // A given object wins over a name. If there is none, the name is set, because the case
        // with neither has returned already.
        var sceneObject = wanted.SceneObject ?? FindByName(wanted.Name!)
            ?? throw new BindingException($"The object \"{wanted.Name}\" was not found in the scene.");
        var component = ComponentOf(sceneObject, wanted.Type)
            ?? throw new BindingException($"The component \"{wanted.Type.Name}\" was not found in the scene object \"{wanted.Name}\".");
        return Keep(binding, component);
    }

    private static object Evaluate(BindingInfo binding, TemplateBinding wanted)
    {
        // Runs at each evaluation while the binding still holds the template, so a transient
        // binding gives each request its own copy.
        var copy = SceneObject.Instantiate(wanted.Template);
        var instance = ComponentOf(copy, wanted.Type)
            ?? throw new BindingException($"The component \"{wanted.Type.Name}\" was not found in the template.");
        return Keep(binding, instance);
    }

    private static object Keep(BindingInfo binding, object instance)
    {
        // Other kinds keep their description, so the next request searches or copies again.
        if (binding.InstanceType == BindingInstance.Singleton)
        {
            binding.Value = instance;
        }

        return instance;
    }

    /// <summary>
    /// Looks only on the object itself, not below it, and takes the first part that fits; the type
    /// may be an interface or a base class.
    /// </summary>
    private static object? ComponentOf(SceneObject sceneObject, Type type) =>
        type == typeof(SceneObject) ? sceneObject : sceneObject.GetAll<object>().Find(type.IsInstanceOfType);

    /// <summary>
    /// Walks the loaded scenes root by root and stops at the first object with exactly this name,
    /// so with duplicates the order of scenes and roots decides.
    /// </summary>
    private static SceneObject? FindByName(string name) => Runtime.Current.Scenes.Loaded
        .SelectMany(scene => scene.Roots)
        .SelectMany(root => root.GetAllInChildren<Transform>())
        .FirstOrDefault(transform => transform.Owner.Name == name)?.Owner;
}
