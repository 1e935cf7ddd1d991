using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>What light does beside the usual: each comes and goes every two seconds.</summary>
internal static class LightScenes
{
    /// <summary>Towards the sun, low over the roof.</summary>
    public static void Flare()
    {
        MatchScenes.Chase();
        var camera = RenderWorld.Current.MainCamera!;
        var sun = RenderWorld.Current.Lights[0].Transform.Forward;
        camera.Transform.Rotation = Engine.Maths.Rotation.LookRotation(new Vector3(-sun.X, -sun.Y * 0.62f, -sun.Z) + (camera.Transform.Right * 0.25f), Vector3.UnitY);
        var flare = new SceneObject("Flare").Add<ClankersLensFlare>();
        flare.flare = Actors.Load<ClankersFlare>("data/looks/sun-flare");
        Blink(flare.Owner);
    }

    /// <summary>The shadow of a cloud drifts over the level.</summary>
    public static void Projector()
    {
        Showcase.Level("playground");
        Showcase.Camera(new Vector3(0, 46, -74), new Vector3(0, 0, -6), 50);
        var cloud = SceneObject.Instantiate(Actors.Load<SceneObject>("objects/match/cloud"));
        cloud.Transform.Position = new Vector3(-12, 60, 5);
        cloud.GetRequired<ClankersProjector>().IsCloud = false;   // here slow machines show it too
        Blink(cloud);
    }

    /// <summary>Boxes that hang over the ground: it is darker below them.</summary>
    public static void AmbientVolumes()
    {
        Showcase.Level("coin-haul");
        Showcase.Camera(new Vector3(0, 5, -9), new Vector3(0, 0.5f, 0), 50);
        for (var i = -1; i <= 1; i++)
        {
            var crate = Figures.Thing("props/crate", new Vector3(i * 3.4f, 0.5f, 0));
            crate.Add<Hovering>();
            var shade = new SceneObject("Shade", crate) { Tag = AOManager.VolumeTag };
            shade.Transform.LocalScale = new Vector3(2.6f, 2.2f, 2.6f);
        }

        Blink(new SceneObject("Ambient volumes").Add<AOManager>().Owner);
    }

    /// <summary>Shaded, then the triangles, then how many there are.</summary>
    public static void Wireframe()
    {
        MatchScenes.Chase();
        var view = new SceneObject("View").Add<GeometryViewSelector>();
        Actors.Repeat(2, () => view.viewType = (GeometryViews)(((int)view.viewType + 1) % 3), delay: 2);
    }

    private static void Blink(SceneObject what) => Actors.Repeat(2, () => what.SetActive(!what.IsActive), 2);

    private sealed class Hovering : Behaviour
    {
        private Vector3 middle;

        protected override void OnAwake() => middle = Transform.Position;

        protected override void OnUpdate() =>
            Transform.Position = middle + new Vector3(0, 0.4f * MathF.Sin(((float)Runtime.Current.Time.Now * 2) + middle.X), 0);
    }
}
