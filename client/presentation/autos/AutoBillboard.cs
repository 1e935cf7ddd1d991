using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Autos;

/// <summary>Faces the way the main camera faces.</summary>
public sealed class AutoBillboard : Behaviour
{
    /// <summary>So often it looks whether there is another camera, in seconds.</summary>
    public float cameraCheckRate = 1;

    private float timeSinceLastCheck;
    private Camera? cam;

    protected override void OnStart() => cam = RenderWorld.Current.MainCamera;

    protected override void OnLateUpdate()
    {
        timeSinceLastCheck += Runtime.Current.Time.DeltaTime;
        if (timeSinceLastCheck >= cameraCheckRate)
        {
            (timeSinceLastCheck, cam) = (0, RenderWorld.Current.MainCamera);
        }

        if (cam.OrNull() is { } camera)
        {
            Transform.Rotation = Quaternion.LookRotation(camera.Transform.Forward, camera.Transform.Up);
        }
    }
}
