using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>What the camera does to the picture: on the left without, on the right with it.</summary>
internal static class LensScenes
{
    /// <summary>
    /// On the right the game's own, and every other two seconds a wide one on a dusty lens. With the group "simple-bloom" in the
    /// profile, balls of light take the place of the first.
    /// </summary>
    public static void Bloom()
    {
        var wide = new Bloom { Active = false };
        Override(wide.intensity, 0.18f);
        Override(wide.dirtTexture, "textures/lens-dust");
        Override(wide.dirtIntensity, 3f);
        var (left, _) = Compare([Set(new ClankersBloom(), bloom => Override(bloom.intensity, 0f))], [Set(new ClankersBloom(), bloom =>
        {
            Override(bloom.intensity, 9f);
            Override(bloom.highQualityFiltering, true);
        }), wide]);
        left.LayerMask &= ~Layers.Mask("Bloom");
        AddHalo(new Vector3(9.5f, 1.6f, 5.4f), 3.4f, new Vector3(0.6f, 0.27f, 0.07f));
        AddHalo(new Vector3(6.6f, 1.1f, 2.2f), 1.2f, new Vector3(0.5f, 0.35f, 0.1f));
        Actors.Repeat(2, () => wide.Active = !wide.Active, delay: 2);
    }

    public static void AntiAliasing()
    {
        var (left, right) = Compare([], []);
        (left.AntiAliasing, right.AntiAliasing) = (Rendering.AntiAliasing.None, Rendering.AntiAliasing.Shapes);
        Actors.Repeat(2, () => right.AntiAliasing =
            right.AntiAliasing == Rendering.AntiAliasing.Fast ? Rendering.AntiAliasing.Shapes : Rendering.AntiAliasing.Fast);
    }

    /// <summary>On the right of the finished picture, and every other two seconds only of what is solid.</summary>
    public static void Reflections()
    {
        var finished = Set(new ClankersScreenSpaceReflections(), mirror => Override(mirror.maxIterations, 48f));
        var solid = Set(new RealTimeLocalReflectionsComponent { Active = false }, mirror => Override(mirror.maxIterations, 48f));
        Compare([], [finished, solid]);
        Actors.Repeat(2, () => (finished.Active, solid.Active) = (solid.Active, finished.Active), delay: 2);
    }

    public static void DepthOfField() => Compare([], [Set(new ClankersDepthOfField(), lens =>
    {
        Override(lens.mode, DepthOfFieldMode.Bokeh);
        Override(lens.focusDistance, 8.5f);
        Override(lens.focalLength, 50f);
        Override(lens.aperture, 14f);
    })]);

    /// <summary>The cameras swing to and fro.</summary>
    public static void MotionBlur()
    {
        var (left, right) = Compare([], [Set(new MotionBlur(), blur =>
        {
            Override(blur.intensity, 1f);
            Override(blur.quality, 2);
        })]);
        left.Owner.Add<Swinging>();
        right.Owner.Add<Swinging>();
    }

    public static void Panini()
    {
        var (left, right) = Compare([], [Set(new PaniniProjection(), panini => Override(panini.distance, 1f))]);
        left.FieldOfView = right.FieldOfView = 100;
    }

    public static void Lens() => Compare(
        [Set(new Vignette(), vignette => Override(vignette.intensity, 0f))],
        [
            Set(new LensDistortion(), lens => Override(lens.intensity, 0.4f)),
            Set(new ChromaticAberration(), lens => Override(lens.intensity, 0.6f)),
            Set(new Vignette(), vignette =>
            {
                Override(vignette.intensity, 0.28f);
                Override(vignette.smoothness, 0.35f);
            }),
        ]);

    public static void Grading() => Compare([], [Set(new ClankersColorGradeComponent(), grade => Override(grade.LookupTexture, "textures/looks/evening"))]);

    public static void Grain()
    {
        var (_, right) = Compare([], [Set(new FilmGrain(), grain => Override(grain.intensity, 0.35f))]);
        right.Dithers = true;
    }

    private static void AddHalo(Vector3 at, float radius, Vector3 light)
    {
        var halo = Figures.Bubble(at, radius);
        halo.Layer = Layers.Find("Bloom");
        var ball = halo.GetRequired<MeshRenderer>();
        (ball.Material, ball.Colours) = (Materials.Halo, new PaintColours(Vector3.One, Vector3.One, light));
    }

    /// <summary>A moment of a match, seen by two cameras that share the window.</summary>
    private static (Camera Left, Camera Right) Compare(List<VolumeComponent> without, List<VolumeComponent> with)
    {
        MatchScenes.Chase();
        var left = RenderWorld.Current.MainCamera!;
        var right = new SceneObject("Right camera").Add<Camera>();
        right.Transform.SetPose(left.Transform.Position, left.Transform.Rotation);
        (right.FieldOfView, right.AntiAliasing, right.Order) = (left.FieldOfView, left.AntiAliasing, 1);
        (left.Viewport, right.Viewport) = (new Vector4(0, 0, 0.5f, 1), new Vector4(0.5f, 0, 0.5f, 1));
        Give(left, "Left", without);
        Give(right, "Right", with);
        return (left, right);
    }

    private static void Give(Camera camera, string layer, List<VolumeComponent> components)
    {
        camera.VolumeLayerMask = Layers.Mask("Default") | Layers.Mask(layer);
        var volume = new SceneObject(layer) { Layer = Layers.Find(layer) }.Add<Volume>();
        (volume.Profile, volume.Priority) = (new VolumeProfile { Components = components }, 1);
    }

    private static T Set<T>(T component, Action<T> change)
        where T : VolumeComponent
    {
        change(component);
        return component;
    }

    private static void Override<T>(VolumeParameter<T> parameter, T value) => (parameter.Value, parameter.IsOverridden) = (value, true);

    private sealed class Swinging : Behaviour
    {
        private Quaternion middle;

        protected override void OnAwake() => middle = Transform.Rotation;

        protected override void OnUpdate() =>
            Transform.Rotation = Figures.Turn(MathF.Sin((float)Runtime.Current.Time.Now * 8) * 16) * middle;
    }
}
