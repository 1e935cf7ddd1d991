using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Start;
using Zell.Engine;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.App;

/// <summary>
/// Plays a match that nobody sees while the program starts and the player is in the menus. Code that runs for the first time has to be
/// compiled first; without this the first match would come later, and stop for that, three times and up to a second.
/// </summary>
internal sealed class MatchRehearsal : IDisposable
{
    private const float Step = 1 / 30f;

    /// <summary>Long enough for the intro, the countdown and some fights.</summary>
    private const int Steps = 900;

    private readonly BasicGameStateNotifier notifier;
    private readonly Thread thread = new(Play) { IsBackground = true, Priority = ThreadPriority.BelowNormal, Name = nameof(MatchRehearsal) };
    private volatile bool isOver;

    public MatchRehearsal(BasicGameStateNotifier notifier)
    {
        this.notifier = notifier;
        notifier.GameStateChanged += Follow;
        thread.Start(this);
    }

    /// <summary>An engine must not outlive the program that it belongs to.</summary>
    public void Dispose()
    {
        notifier.GameStateChanged -= Follow;
        isOver = true;
        thread.Join();
    }

    private static void Play(object? rehearsal)
    {
        EngineLog.IsThisThreadQuiet = true;
        try
        {
            ((MatchRehearsal)rehearsal!).Play();
        }
        catch (Exception exception)
        {
            EngineLog.IsThisThreadQuiet = false;
            EngineLog.Warning($"The rehearsal of a match has failed: {exception.Message}");
        }
    }

    /// <summary>It makes room for the first match.</summary>
    private void Follow(GameStates state) => isOver |= state is GameStates.Loading;

    private void Play()
    {
        using var runtime = new Runtime();
        ModelFile.Register(runtime.Content);
        var setup = new MatchSetup().Choose("coin-haul", drivers: 5);
        using var runner = setup.CreateRunner(MatchPicture.Of(setup));
        runner.Initialize();
        runtime.Devices.Keyboard.Press(Key.W);
        for (var step = 0; step < Steps && !isOver; step++)
        {
            runtime.RunFrame(Step);
        }
    }
}
