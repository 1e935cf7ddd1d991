using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Engine.Devices;

namespace Zell.Clankers.Bench.Rendering;

/// <summary>What a player's frame costs to draw: six vehicles drive on the course. The still scene is there to compare renderers with.</summary>
public sealed class FrameScenario : IScenario
{
    private const int Frames = 60;
    private const int SettlingFrames = 240;

    public string Name => "frame";

    public string Summary => "drawing the drive course with six vehicles at 1280x720, with a line for each pass";

    public void Run()
    {
        using var picture = new GamePicture();
        var setup = new MatchSetup().Choose("course", drivers: 5);
        using (var runner = setup.CreateRunner(MatchPicture.Of(setup)))
        {
            runner.Initialize();
            picture.Runtime.Devices.Keyboard.Press(Key.W);
            picture.Runtime.Devices.Keyboard.Press(Key.D);
            for (var i = 0; i < SettlingFrames; i++)
            {
                picture.Advance();
            }

            PrintMatch(picture);
        }

        picture.Advance();
        Showcase.Open("chase");
        Figures.Print("still scene 'chase'", picture.MeasureDrawing(Frames).Milliseconds, "ms");
    }

    private static void PrintMatch(GamePicture picture)
    {
        var frame = picture.MeasureDrawing(Frames);
        Figures.Print("frame", frame.Milliseconds, "ms");
        var scene = GamePicture.Median(Frames * 4, picture.Advance);
        Figures.Print("scene", scene.Milliseconds, "ms");
        Figures.Print("allocated per scene", scene.Bytes, "B");
        PrintPasses(picture);
        Figures.Print("draw calls", Enumerable.Range(0, Frames * 4).Average(_ => CountDraws(picture)), "");
        Figures.Print("allocated per frame", frame.Bytes, "B");
    }

    private static void PrintPasses(GamePicture picture)
    {
        var profile = picture.Pipeline.Profile;
        profile.IsOn = true;
        var sums = new Dictionary<string, double>();
        for (var i = 0; i < Frames; i++)
        {
            picture.Draw();
            foreach (var (name, milliseconds) in profile.Parts)
            {
                sums[name] = sums.GetValueOrDefault(name) + milliseconds;
            }
        }

        profile.IsOn = false;
        foreach (var (name, sum) in sums)
        {
            Figures.Print($"  {name}", sum / Frames, "ms");
        }
    }

    /// <summary>Where the others drive decides how many of them are seen.</summary>
    private static int CountDraws(GamePicture picture)
    {
        picture.Draw();
        return picture.DrawCalls;
    }
}
