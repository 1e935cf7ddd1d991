using Zell.Engine.Scenes;

namespace Zell.Clankers.Input;

/// <summary>A way of driving that stands in a scene, with what it shows on the screen.</summary>
public abstract class ControlSchemeBehaviour : Behaviour, IControlScheme
{
    /// <summary>On the screen only while the scheme is active.</summary>
    public SceneObject[] uiElementsToShow = [];

    public abstract float SteeringValue { get; }

    public abstract float ThrottleValue { get; }

    public abstract bool Brake { get; }

    public abstract bool Gadget { get; }

    public abstract PlayerInputActions Actions { get; }

    /// <summary>Whether the player uses the scheme's device in this frame, though the scheme may not be active.</summary>
    public virtual bool IsDeviceUsed => false;

    public abstract void Init();

    public abstract void UpdateControlScheme(float deltaTime);

    public virtual void StartControlScheme() => SetElementsActive(true);

    public virtual void ExitControlScheme() => SetElementsActive(false);

    private void SetElementsActive(bool active)
    {
        foreach (var element in uiElementsToShow)
        {
            element.SetActive(active);
        }
    }
}
