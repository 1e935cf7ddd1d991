using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Scenes for the cameras that tell the story of a match.</summary>
public static class StoryScenes
{
    /// <summary>Lets <see cref="Showcase"/> know them.</summary>
    public static void Register()
    {
        Showcase.Add("cinematics", Cinematics);
        Showcase.Add("death", Death);
        Showcase.Add("shakes", Shakes);
    }

    /// <summary>The shots of Coin Haul: four seconds of waiting, then intro, countdown and outro; and again.</summary>
    private static void Cinematics()
    {
        var (vehicle, _) = Grid();
        Watch(vehicle);
        var shots = Actors.Place("objects/cinematics/coin-haul", Vector3.Zero).GetRequired<GamemodeCinematicsBehaviour>();
        foreach (var proxy in shots.localVehicleCameraProxies)
        {
            proxy.ProxyCamera = vehicle.GetInChildren<VehicleCameraSystem>()!.CurrentVirtualCamera;
        }

        foreach (var camera in shots.localVehicleFollowCameras)
        {
            camera.Follow = vehicle.Transform;
        }

        var delay = 0f;
        foreach (var (shot, seconds) in new[] { (shots.waitingShot, 4), (shots.introShot, 4), (shots.countdownShot, 4), (shots.outroShot, 6) })
        {
            Actors.Repeat(18, () => shots.ActivateShot(shot), delay);
            delay += seconds;
        }
    }

    /// <summary>A vehicle explodes and comes back after six seconds, time and again.</summary>
    private static void Death()
    {
        var (vehicle, killer) = Grid();
        Watch(vehicle);
        var death = Actors.Place("objects/cinematics/death", Vector3.Zero).GetRequired<DeathCameraSequenceBehaviour>();
        var (wreck, visibility) = (vehicle.GetRequired<VehicleVisualEffects>(), vehicle.GetRequired<VehicleVisibility>());
        Actors.Repeat(8, () => death.Play(vehicle, killer), delay: 1);
        Actors.Repeat(8, () => wreck.ReceiveNewStatus(isOnGround: true, activePhysicsModifiersMask: 0, speedPercent: 0, health: 0), delay: 1);
        Actors.Repeat(8, () => visibility.SetVisibility(false), delay: 2);
        Actors.Repeat(8, () => wreck.ReceiveNewStatus(isOnGround: true, activePhysicsModifiersMask: 0, speedPercent: 0, health: 1), delay: 2.1f);
        Actors.Repeat(8, () => visibility.SetVisibility(true), delay: 7);
        Actors.Repeat(8, () => death.sequenceDirector!.Stop(), delay: 7);
    }

    /// <summary>Landings of three strengths, a ram, and explosions near and far: one each second.</summary>
    private static void Shakes()
    {
        var (vehicle, far) = Grid();
        Watch(vehicle);
        var landings = vehicle.GetInChildren<CameraImpulseControl>()!;
        Actors.Repeat(6, () => Land(4.2f));
        Actors.Repeat(6, () => Land(6), delay: 1);
        Actors.Repeat(6, () => Land(9), delay: 2);
        Actors.Repeat(6, () => vehicle.GetRequired<VehicleImpactVisuals>().OnCollision(vehicle.Transform.Forward), delay: 3);
        Actors.Repeat(6, () => Explode(vehicle), delay: 4);
        Actors.Repeat(6, () => Explode(far), delay: 5);

        void Land(float speed)
        {
            vehicle.GetRequired<VehicleImpactVisuals>().OnLand(speed / 4);
            landings.GenerateLandImpulse(new Vector3(0, -speed, 0));
        }

        static void Explode(SceneObject at)
        {
            RenderWorld.Current.Effects.Play(new ExplosionEffect(), at.Transform.Position + (at.Transform.Forward * 4));
            at.GetRequired<HealthVisuals>().onExplosion!.Invoke();
        }
    }

    /// <summary>Six vehicles where a match begins; the first is watched, the second did it.</summary>
    private static (SceneObject Watched, SceneObject Other) Grid()
    {
        Showcase.Level("coin-haul");
        Figures.DropZone(new Vector3(-35.8f, -1.2f, 0), 0, "TeamA");
        Figures.DropZone(new Vector3(35.8f, -1.2f, 0), 180, "TeamB");
        for (var i = 0; i < 12; i++)
        {
            Figures.Coin(new Vector3(-16 + (i * 3), 0, (i % 3 * 4) - 4), i);
        }

        var watched = Actors.Vehicle("racer", new Vector3(-27, -1.2f, 0), 90, Side.Own);
        Actors.Vehicle("scout", new Vector3(-27, -1.2f, 6), 90, Side.Own);
        Actors.Vehicle("hauler", new Vector3(-27, -1.2f, -6), 90, Side.Own);
        var other = Actors.Vehicle("dozer", new Vector3(-9, 0, 3), 250, Side.Other);
        Actors.Vehicle("buggy", new Vector3(27, -1.2f, 6), 270, Side.Other);
        Actors.Vehicle("racer", new Vector3(27, -1.2f, -6), 270, Side.Other);
        return (watched, other);
    }

    private static void Watch(SceneObject vehicle)
    {
        var camera = Showcase.Camera(Vector3.Zero, Vector3.UnitZ, 58);
        vehicle.GetInChildren<VehicleCameraSystem>()!.SetMeAsCurrentCameraSystem(camera.Owner.Add<CameraBrain>());
    }
}
