using Zell.Clankers.Presentation;
using Zell.Clankers.Quality;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Bench.Rendering;

/// <summary>What each quality profile costs to draw, and what each effect adds to the usual one.</summary>
public sealed class QualityScenario : IScenario
{
    private const int Frames = 30;

    public string Name => "quality";

    public string Summary => "drawing the scene 'chase' at 1280x720 with each quality profile, then what single effects add to 'Base'";

    public void Run()
    {
        using var picture = new GamePicture();
        Showcase.Open("chase");
        picture.Advance();
        foreach (var profile in ProfileManager.instance.config!.profiles)
        {
            ProfileManager.instance.profileInUse = profile;
            Figures.Print(profile.Name, Measure(), "ms");
        }

        ProfileManager.instance.profileInUse = ProfileManager.instance.config.GetProfileByName("Base");
        var plain = Measure();
        var camera = RenderWorld.Current.MainCamera!;
        foreach (var (name, component) in Effects())
        {
            var volume = camera.Owner.Add<Volume>();
            volume.Priority = 1;
            volume.Profile = new VolumeProfile { Components = [component] };
            Figures.Print($"  {name}", Measure() - plain, "ms");
            volume.Enabled = false;
        }

        double Measure() => picture.MeasureDrawing(Frames).Milliseconds;
    }

    private static IEnumerable<(string Name, VolumeComponent Component)> Effects()
    {
        yield return ("reflections", Set(new ClankersScreenSpaceReflections(), effect => Override(effect.maxIterations, 40f)));
        yield return ("depth of field, plain", Set(new ClankersDepthOfField(), effect => Override(effect.mode, DepthOfFieldMode.Gaussian)));
        yield return ("depth of field, as a lens", Set(new ClankersDepthOfField(), effect => Override(effect.mode, DepthOfFieldMode.Bokeh)));
        yield return ("motion blur", Set(new MotionBlur(), effect => Override(effect.intensity, 1f)));
        yield return ("panini", Set(new PaniniProjection(), effect => Override(effect.distance, 1f)));
        yield return ("distortion", Set(new LensDistortion(), effect => Override(effect.intensity, 0.3f)));
        yield return ("aberration", Set(new ChromaticAberration(), effect => Override(effect.intensity, 0.3f)));
        yield return ("grain", Set(new FilmGrain(), effect => Override(effect.intensity, 0.3f)));
    }

    private static T Set<T>(T component, Action<T> change)
    {
        change(component);
        return component;
    }

    private static void Override<T>(VolumeParameter<T> parameter, T value) => (parameter.Value, parameter.IsOverridden) = (value, true);
}
