using System.Collections.Concurrent;
using System.Numerics;
using Zell.Clankers.Quality;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Loop;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Scenes in which each visible thing can be looked at alone: in the window, and by tests.</summary>
public static class Showcase
{
    private static readonly ConcurrentDictionary<string, Action> Scenes = new()
    {
        ["chase"] = MatchScenes.Chase,
        ["delivery"] = MatchScenes.Delivery,
        ["coin-haul"] = MatchScenes.CoinHaul,
        ["playground"] = MatchScenes.Playground,
        ["vehicles"] = ThingScenes.Vehicles,
        ["things"] = ThingScenes.Things,
        ["effects"] = ThingScenes.Effects,
        ["debug-shapes"] = ThingScenes.DebugShapes,
        ["bloom"] = LensScenes.Bloom,
        ["anti-aliasing"] = LensScenes.AntiAliasing,
        ["reflections"] = LensScenes.Reflections,
        ["depth-of-field"] = LensScenes.DepthOfField,
        ["motion-blur"] = LensScenes.MotionBlur,
        ["panini"] = LensScenes.Panini,
        ["lens"] = LensScenes.Lens,
        ["grading"] = LensScenes.Grading,
        ["grain"] = LensScenes.Grain,
        ["flare"] = LightScenes.Flare,
        ["projector"] = LightScenes.Projector,
        ["ambient-volumes"] = LightScenes.AmbientVolumes,
        ["wireframe"] = LightScenes.Wireframe,
    };

    public static IReadOnlyCollection<string> All => [.. Scenes.Keys.Order(StringComparer.Ordinal)];

    /// <summary>Takes in a scene of somebody else.</summary>
    public static void Add(string name, Action build) => Scenes[name] = build;

    /// <summary>Builds one in the active scene; false if there is none of that name.</summary>
    public static bool Open(string name)
    {
        if (!Scenes.TryGetValue(name, out var build))
        {
            return false;
        }

        build();
        Runtime.Current.Loop.Append(FramePhase.Update, typeof(Showcase), EndWhereNothingLeadsBack);
        return true;
    }

    /// <summary>The roof-top in its afternoon: a level with sun and air.</summary>
    public static void Level(string name)
    {
        var sun = new SceneObject("Sun").Add<Light>();
        sun.Colour = new Vector3(3.5f, 2.65f, 1.7f);
        var towards = -Vector3.Normalize(new Vector3(-0.36f, 0.60f, 0.71f));
        sun.Transform.Rotation = Engine.Maths.Rotation.LookRotation(towards, Vector3.UnitY);

        var air = new SceneObject("Air").Add<Volume>();
        air.Profile = Runtime.Current.Content.Load<VolumeProfile>("data/looks/afternoon-air").Now();

        air.Owner.Add<AutoManagedEffectsController>();
        air.Owner.Add<ProfileManagerScene>().config =
            Runtime.Current.Content.Load<ProfileManagerSceneConfiguration>("data/quality/afternoon").Now();

        SceneObject.Instantiate(Runtime.Current.Content.Load<SceneObject>("objects/scenery/" + name).Now());
    }

    public static Camera Camera(Vector3 from, Vector3 to, float fieldOfView)
    {
        var camera = new SceneObject("Camera") { Tag = Rendering.Camera.MainTag }.Add<Camera>();
        camera.Transform.Position = from;
        camera.Transform.Rotation = Engine.Maths.Rotation.LookRotation(to - from, Vector3.UnitY);
        camera.FieldOfView = fieldOfView;
        camera.AntiAliasing = AntiAliasing.Fast;
        return camera;
    }

    public static Camera ChaseCamera(SceneObject vehicle, float ground)
    {
        var forward = Vector3.Normalize(vehicle.Transform.Forward with { Y = 0 });
        var at = vehicle.Transform.Position with { Y = ground };
        return Camera(at - (forward * 7.2f) + new Vector3(0, 3.9f, 0), at + (forward * 6) + new Vector3(0, 0.7f, 0), 58);
    }

    private static void EndWhereNothingLeadsBack()
    {
        if (Runtime.Current.Canvases.FindsNoWayBack)
        {
            Runtime.Current.End();
        }
    }
}
