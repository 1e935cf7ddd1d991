using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>
/// Lets players look through a vehicle that comes between the camera and the one that they watch, or too near to the camera: the whole of
/// it, with its pilot and coins.
/// </summary>
public sealed class VehicleGivesWay : Behaviour
{
    private const float FadeTime = 0.1f;

    private const float MostFading = 0.75f;

    /// <summary>What touches the watched vehicle is in front of nothing, and may be what it is all about.</summary>
    private const float CloseToWatched = 2;

    private readonly List<MeshRenderer> fading = [];
    private VehicleCameraSystem? cameras;
    private CollectableContainer? coins;
    private float strength;
    private float strengthSpeed;

    /// <param name="eye">Where the camera is.</param>
    /// <param name="watched">The middle of the vehicle that is watched.</param>
    /// <param name="middle">That of another one.</param>
    /// <param name="radius">Its size.</param>
    /// <returns>From 0, solid, to 1, gone.</returns>
    public static float FindFading(Vector3 eye, Vector3 watched, Vector3 middle, float radius)
    {
        var sight = watched - eye;
        var length = sight.Length();
        var along = Math.Clamp(Vector3.Dot(middle - eye, sight) / MathF.Max(length, 1e-3f), 0, length);
        var beside = middle - eye - (sight * (along / MathF.Max(length, 1e-3f)));
        var hides = Scalar.Saturate(radius + 0.5f - beside.Length());
        return hides * MostFading * Scalar.Saturate((length - along - CloseToWatched) / CloseToWatched);
    }

    protected override void OnStart() => (cameras, coins) = (Owner.GetInChildren<VehicleCameraSystem>(), Get<CollectableContainer>());

    protected override void OnDisable() => Fade(0);

    /// <summary>Late, when the camera is in its place.</summary>
    protected override void OnLateUpdate()
    {
        var (wanted, near) = (0f, 0f);
        if (RenderWorld.Current.MainCamera is { } camera)
        {
            var (model, eye) = (Get<VehicleModel>()!, camera.Transform.Position);
            near = CullingResults.FadeNearby(model.chassis.Bounds, eye);
            if (CameraStage.Current.Vehicle is { } watched && watched != cameras)
            {
                wanted = FindFading(eye, watched.Transform.Position, Transform.Position, model.Radius);
            }
        }

        strength = Smoothing.Damp(strength, wanted, ref strengthSpeed, FadeTime, Runtime.Current.Time.DeltaTime);
        Fade(MathF.Max(strength, near));
    }

    private void Fade(float value)
    {
        // What has left the vehicle since must not stay faded.
        foreach (var renderer in fading)
        {
            renderer.Fade = 0;
        }

        fading.Clear();
        if (value > 0.02f)
        {
            Owner.GetAllInChildren(fading);
            coins?.FindRenderers(fading);
        }

        foreach (var renderer in fading)
        {
            renderer.Fade = value;
        }
    }
}
