using System.Runtime.CompilerServices;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>All ways of looking that a running engine has to choose from.</summary>
internal sealed class CameraStage
{
    private static readonly ConditionalWeakTable<Runtime, CameraStage> Stages = [];

    private int turns;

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
