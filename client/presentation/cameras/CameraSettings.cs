using Zell.Engine.Content;

namespace Zell.Clankers.Presentation;

/// <summary>The sets of cameras that a vehicle may have, by the size of who drives.</summary>
public enum CameraSettingsId
{
    Default = 0,
    SmallCharacter = 1,
    MediumCharacter = 2,
    BigCharacter = 3,
    Debug = 4,
}

/// <summary>What the vehicle is doing, as far as the camera cares.</summary>
public enum CameraContext
{
    Grounded = 0,
    AirMode = 1,
    AirModeStunJump = 2,
    Debug = 3,
}

[Authored]
public sealed class CameraSettings
{
    public CameraSettingsId settingsKey;

    public CameraContextData[] cameras = [];
}

[Authored]
public sealed class CameraContextData
{
    public CameraContext context;

    public VirtualCamera? camera;
}
