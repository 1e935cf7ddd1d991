using System.Numerics;
using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Tests.Ui;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Road;

/// <summary>All screens, in each of their states, in windows of all shapes and with the longest names.</summary>
public sealed class ScreenShapeTests : IDisposable
{
    private const float SecondsPerState = 4;

    private static readonly (int Width, int Height, int CutOut, int Foot)[] Shapes =
    [
        (960, 720, 0, 0), (1280, 720, 0, 0), (1720, 720, 0, 0), (1560, 720, 60, 40),
        (720, 960, 0, 0), (720, 1280, 0, 0), (720, 1560, 0, 60), (960, 940, 0, 0), (940, 960, 0, 0),
    ];

    private readonly Runtime runtime = new();
    private readonly List<string> errors = [];

    public ScreenShapeTests()
    {
        EngineLog.WrittenOnThisThread += NoteError;
        ModelFile.Register(runtime.Content);
        ScreenScenes.Register();
    }

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= NoteError;
        runtime.Dispose();
    }

    /// <param name="screen">The showcase.</param>
    /// <param name="states">So many follow each other in it.</param>
    /// <param name="covered">In this one something lies in front that covers a part of the others.</param>
    [Theory]
    [InlineData("start", 2)]
    [InlineData("name", 1)]
    [InlineData("lobby", 3)]
    [InlineData("modes", 1)]
    [InlineData("settings", 1)]
    [InlineData("collection", 2, 1)]
    [InlineData("upgrade", 5, 4)]
    [InlineData("search", 2)]
    [InlineData("result", 3)]
    [InlineData("result-late", 1)]
    [InlineData("popups", 2)]
    [InlineData("developers", 1, 0)]
    public void EverythingCanBeReadAndHit(string screen, int states, int covered = -1)
    {
        using var inspector = new ScreenInspector();
        runtime.RunFrame(0);
        Assert.True(Showcase.Open(screen));
        var findings = new List<string>();
        for (var state = 0; state < states; state++)
        {
            Run(SecondsPerState / 2);
            foreach (var (width, height, cutOut, foot) in Shapes)
            {
                runtime.Devices.Display.Resize(width, height, new Rect(cutOut, foot, width - (2 * cutOut), height - foot));
                Run(0.1f);
                findings.AddRange(inspector.Inspect(runtime).Where(finding => state != covered || !IsMeant(finding)).Select(finding => $"{width}x{height}, state {state}: {finding}"));
            }

            Run((SecondsPerState / 2) - (0.1f * Shapes.Length));
        }

        Assert.True(findings.Count == 0, string.Join('\n', findings));
        Assert.Empty(errors);
    }

    [Fact]
    public void AGrownCardLiesOverItsOwn()
    {
        runtime.RunFrame(0);
        Assert.True(Showcase.Open("collection"));
        Run(SecondsPerState * 1.5f);
        foreach (var (width, height, cutOut, foot) in Shapes)
        {
            runtime.Devices.Display.Resize(width, height, new Rect(cutOut, foot, width - (2 * cutOut), height - foot));
            Run(0.2f);
            var own = All<VehicleCollectionCardView>().Single(card => card.IsHighlighted());
            var grown = All<VehicleCollectionCardHighlightedView>().Single(card => card.IsHighlighted());
            var (small, large) = (PlaceOf(own), PlaceOf(grown));
            Assert.True(large.X <= small.X && large.Right >= small.Right, $"{width}x{height}: {small.X}-{small.Right} is not behind {large.X}-{large.Right}");
            Assert.InRange((small.Y + small.Top) / 2, large.Y, large.Top);
        }
    }

    [Fact]
    public void ACardThatIsPutBackAndLookedAtAgainAtOnceStays()
    {
        runtime.RunFrame(0);
        Assert.True(Showcase.Open("collection"));
        Run(1);
        var view = All<VehicleCollectionView>().Single();
        var playing = new CurrentAnimationsPlaying();
        foreach (var chosen in new[] { VehicleId.Jeep, VehicleId.Tank, VehicleId.Jeep })
        {
            view.HideHighlights(playing, null, chosen);
            view.HighlightCard(playing, null, chosen);
            Run(0.1f);
        }

        Run(1);
        var grown = Assert.Single(All<VehicleCollectionCardHighlightedView>(), card => card.IsHighlighted());
        Assert.True(All<VehicleCollectionCardView>().Single(card => card.IsHighlighted()).VehicleId == VehicleId.Jeep);
        Assert.Equal(1, grown.selectButton.Transform.WorldScale.X / runtime.Canvases.ScaleFactor, 0.01f);
        Assert.False(playing.IsAnimationPlaying());
    }

    private IEnumerable<T> All<T>()
        where T : class => runtime.Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllInChildren<T>());

    private static Rect PlaceOf(Behaviour behaviour)
    {
        var corners = new Vector3[4];
        ((RectTransform)behaviour.Transform).GetWorldCorners(corners);
        return new Rect(corners[0].X, corners[0].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y);
    }

    private static bool IsMeant(string finding) => finding.EndsWith("is half covered", StringComparison.Ordinal) || finding.Contains("overlaps", StringComparison.Ordinal);

    private void Run(float seconds)
    {
        for (var left = seconds; left > 1e-3f; left -= 0.05f)
        {
            runtime.RunFrame(MathF.Min(left, 0.05f));
        }
    }

    private void NoteError(LogEntry entry)
    {
        if (entry.Level == LogLevel.Error)
        {
            errors.Add(entry.Message);
        }
    }
}
