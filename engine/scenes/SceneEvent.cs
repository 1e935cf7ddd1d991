using System.Reflection;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;

namespace Zell.Engine.Scenes;

/// <summary>
/// An event whose listeners a content file names, in their order: <c>{"calls": [{"target": "Lamp", "method": "Play"}]}</c>.
/// </summary>
[Authored]
public sealed class SceneEvent
{
    public List<SceneCall> Calls { get; set; } = [];

    /// <summary>Calls everybody; a number goes to those who take one.</summary>
    public void Invoke(float value = 0)
    {
        for (var i = 0; i < Calls.Count; i++)
        {
            Calls[i].Invoke(value);
        }
    }
}

/// <summary>One call of a <see cref="SceneEvent"/>.</summary>
[Authored]
public sealed class SceneCall
{
    private Action<float>? call;

    public SceneObject? Target { get; set; }

    /// <summary>A public method of a behaviour there, or "SetActive". It takes nothing, a number, or true and false.</summary>
    public string Method { get; set; } = "";

    /// <summary>What the method gets instead of the event's own number.</summary>
    public float? Value { get; set; }

    internal void Invoke(float value)
    {
        if (Target is not { IsAlive: true } target)
        {
            return;
        }

        try
        {
            call ??= Bind(target);
            call(Value ?? value);
        }
        catch (Exception exception)
        {
            EngineLog.Uncaught($"The call of {Method} on '{target.Path}' failed.", exception);
        }
    }

    private Action<float> Bind(SceneObject target)
    {
        if (Method == nameof(SceneObject.SetActive))
        {
            return value => target.SetActive(value != 0);
        }

        foreach (var behaviour in target.Behaviours)
        {
            foreach (var method in behaviour.GetType().GetMember(Method, BindingFlags.Public | BindingFlags.Instance).OfType<MethodInfo>())
            {
                switch (method.GetParameters())
                {
                    case []:
                        return _ => method.Invoke(behaviour, null);
                    case [var number] when number.ParameterType == typeof(float):
                        return method.CreateDelegate<Action<float>>(behaviour);
                    case [var flag] when flag.ParameterType == typeof(bool):
                        var change = method.CreateDelegate<Action<bool>>(behaviour);
                        return value => change(value != 0);
                }
            }
        }

        throw new InvalidOperationException($"'{target.Path}' has no method {Method} that an event can call.");
    }
}
