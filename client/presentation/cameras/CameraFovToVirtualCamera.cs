using Zell.Clankers.Rendering;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Gives a virtual camera the lens of the real camera beside it, which an animation may zoom.</summary>
public sealed class CameraFovToVirtualCamera : Behaviour
{
    public VirtualCamera? virtualCamera;

    private Camera? cachedCamera;

    protected override void OnAwake() => cachedCamera = Get<Camera>();

    protected override void OnLateUpdate()
    {
        if (virtualCamera.OrNull() is { } target && cachedCamera is not null)
        {
            target.FieldOfView = cachedCamera.FieldOfView;
        }
    }
}
