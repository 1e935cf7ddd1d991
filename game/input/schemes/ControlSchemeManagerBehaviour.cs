using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Input;

/// <summary>The part of a scene that knows which way of driving is active.</summary>
public abstract class AbstractControlSchemeManagerBehaviour : Behaviour, IControlSchemeManager
{
    public abstract IControlScheme CurrentControlScheme { get; }
}

/// <summary>Offers any number of ways of driving, and starts with the first.</summary>
public sealed class ControlSchemeManagerBehaviour : AbstractControlSchemeManagerBehaviour
{
    public ControlSchemeBehaviour[] controlSchemes = [];

    public override IControlScheme CurrentControlScheme => controlSchemes[CurrentControlSchemeIndex];

    /// <summary>-1 until the first scheme is set.</summary>
    public int CurrentControlSchemeIndex { get; private set; } = -1;

    public int NumControlSchemes => controlSchemes.Length;

    public int IndexOfControlScheme(ControlSchemeBehaviour controlScheme) => Array.IndexOf(controlSchemes, controlScheme);

    public void SetCurrentControlScheme(int index)
    {
        if (CurrentControlSchemeIndex >= 0)
        {
            CurrentControlScheme.ExitControlScheme();
        }

        CurrentControlSchemeIndex = index;
        CurrentControlScheme.StartControlScheme();
    }

    public void SetCurrentControlScheme(ControlSchemeBehaviour controlScheme)
    {
        var index = IndexOfControlScheme(controlScheme);
        if (index < 0)
        {
            EngineLog.Error("Missing Control Scheme");
            return;
        }

        SetCurrentControlScheme(index);
    }

    protected override void OnAwake()
    {
        foreach (var controlScheme in controlSchemes)
        {
            controlScheme.Init();
        }

        SetCurrentControlScheme(0);
    }

    protected override void OnUpdate() => CurrentControlScheme.UpdateControlScheme(Runtime.Current.Time.DeltaTime);
}
