using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>All ways of looking that a running engine has to choose from.</summary>
internal sealed class CameraStage
{
    private static readonly ConditionalWeakTable<Runtime, CameraStage> Stages = [];

    private int turns;

    /// <summary>Everything that shakes the picture.</summary>
    public CameraShakes Shakes { get; } = new();

    /// <summary>How far the player turns the view in this frame, along "Mouse X" or "Mouse Y".</summary>
    public Func<string, float> GetInputAxis { get; set; } = GetMouseAxis;

    public static CameraStage Current => Stages.GetOrCreateValue(Runtime.Current);

    public List<VirtualCamera> Cameras { get; } = [];

    public VirtualCamera? Live { get; set; }

    /// <summary>The cameras of the vehicle that is being watched.</summary>
    public VehicleCameraSystem? Vehicle
    {
        get => field.OrNull();
        set;
    }

    public int NextTurn() => ++turns;

    public static float GetMouseAxis(string axis) =>
        (axis == "Mouse X" ? Runtime.Current.Devices.Mouse.Delta.X : Runtime.Current.Devices.Mouse.Delta.Y) * 0.05f;

    public VirtualCamera? FindHighest()
    {
        VirtualCamera? highest = null;
        foreach (var camera in Cameras)
        {
            if (camera is { IsAlive: true, HasTarget: true }
                && (highest is null || (camera.Priority, camera.RaisedAt).CompareTo((highest.Priority, highest.RaisedAt)) > 0))
            {
                highest = camera;
            }
        }

        return highest;
    }
}
