using Zell.Clankers.Rendering;
using Zell.Engine.Diagnostics;

namespace Zell.Clankers.Ui;

/// <summary>Knows the camera that shows the models of a screen. The interface itself needs none: it lies in pixels.</summary>
public sealed class UICameraProvider
{
    private Camera? camera3d;

    public Camera? Get3dCamera()
    {
        if (!Has3dCamera())
        {
            EngineLog.Error("3D Camera not found.");
        }

        return camera3d;
    }

    public void Set3dCamera(Camera? camera) => camera3d = camera;

    public bool Has3dCamera() => camera3d is { IsAlive: true };
}
