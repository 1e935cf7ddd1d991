namespace Zell.Clankers.Input;

/// <summary>One way of driving: it turns what a device does into what the player wants.</summary>
public interface IControlScheme
{
    /// <summary>From -1, full left, to 1, full right.</summary>
    float SteeringValue { get; }

    /// <summary>From -1, full reverse, to 1, full forward.</summary>
    float ThrottleValue { get; }

    bool Brake { get; }

    bool Gadget { get; }

    /// <summary>What the player wants to do once. Reading may use it up.</summary>
    PlayerInputActions Actions { get; }

    /// <summary>Called once, when a manager takes the scheme.</summary>
    void Init();

    /// <summary>Called in every frame while the scheme is active.</summary>
    void UpdateControlScheme(float deltaTime);

    void StartControlScheme();

    void ExitControlScheme();
}

/// <summary>Knows which way of driving is active.</summary>
public interface IControlSchemeManager
{
    IControlScheme CurrentControlScheme { get; }
}
