using System.Reflection;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>
/// Base of what owns the widgets of a screen. A view shows what it is told and tells what was pressed; what follows from that is the
/// business of the flow state that uses it.
/// </summary>
public abstract class ViewBehaviour : Behaviour
{
    /// <summary>Logs what its content file forgot to name.</summary>
    protected void CheckRequiredAttributes() => MetaUtils.CheckRequiredAttributes(Owner, GetType().Name);
}

public static class MetaUtils
{
    public static void CheckRequiredAttributes(SceneObject sceneObject, string className)
    {
        var view = sceneObject.Behaviours.FirstOrDefault(behaviour => behaviour.GetType().Name == className);
        var nullability = new NullabilityInfoContext();
        foreach (var field in view?.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance) ?? [])
        {
            if (field.GetValue(view) is null && nullability.Create(field).WriteState == NullabilityState.NotNull)
            {
                EngineLog.Error($"The {className} of '{sceneObject.Path}' has no {field.Name}.");
            }
        }
    }
}
