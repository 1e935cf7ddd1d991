using System.Diagnostics;
using System.Globalization;
using Orvane.Core;
using Orvane.Injection;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;

namespace Zell.Clankers.App;

/// <summary>The game in its window, from opening to closing it.</summary>
public static class Game
{
    private const string Name = "Clankers";

    /// <summary>Frames until a picture is taken: what loads in the first ones is there by then.</summary>
    private const int PictureFrame = 10;

    /// <summary>Pictures show the same moment on every machine.</summary>
    private const float PictureStep = 1 / 60f;

    public static int Run()
    {
        var words = CommandLineArguments.Find();
        var hasTime = words.Contains(ServerInfo.ArgumentNames.StartServer);
        EngineLog.Written += entry =>
        {
            var time = hasTime ? DateTime.Now.ToString("HH:mm:ss.fff ", CultureInfo.InvariantCulture) : "";
            Print(entry.Exception is null ? $"{time}{entry.Message}" : $"{time}{entry.Message}\n{entry.Exception}");
        };
        try
        {
            return Run(GameOptions.Parse(words));
        }
        catch (Exception mistake) when (mistake is OptionException or ContentException)
        {
            EngineLog.Error(mistake.Message);
            return 1;
        }
    }

    private static int Run(GameOptions options) => options switch
    {
        { StartServer: true } => DedicatedServer.Run(),
        { IsHeadlessClient: true } => HeadlessClient.Run(DataFolder.OfProgram(Name)),
        { HeadlessSeconds: { } seconds } => HeadlessMatch.Run(options, seconds),
        _ => Show(options),
    };

    /// <summary>The terminal may be closed by now.</summary>
    private static void Print(string line)
    {
        try
        {
            Console.Error.WriteLine(line);
        }
        catch (IOException)
        {
            // Nobody reads it any more.
        }
    }

    /// <summary>Who started the game by a double click sees no terminal, so a box says why there is no game.</summary>
    private static int Show(GameOptions options)
    {
        var hasPlayer = options.Picture is null;
        if (hasPlayer)
        {
            OwnConsole.Close();
        }

        try
        {
            return RunWindow(options);
        }
        catch (Exception reason) when (reason is ContentException or DisplayException)
        {
            EngineLog.Error(reason.Message);
            if (hasPlayer)
            {
                // Files are named one in the other, and not every system breaks long lines.
                DesktopWindow.Tell(Name, reason is ContentException
                    ? $"{reason.Message.Replace(": ", ":\n", StringComparison.Ordinal)}\nPlease install the game again."
                    : reason.Message);
            }

            return 1;
        }
    }

    private static int RunWindow(GameOptions options)
    {
        if (!DesktopWindow.HasDisplay && options.Picture is null)
        {
            throw new OptionException(
                "There is no display to open a window on. -headlessSeconds 30 plays without one, -picture FILE saves what it would show.");
        }

        using var stop = new StopSignal();
        using var runtime = new Runtime { DataFolder = DataFolder.OfProgram(Name) };
        using var window = new DesktopWindow(new WindowSettings
        {
            Title = Name, Width = options.Size.Width, Height = options.Size.Height, FollowsScale = options.Picture is null,
        });
        window.SetIcon(GameIcon.Draw(128));
        window.Connect(runtime);
        ModelFile.Register(runtime.Content);
        runtime.Content.RegisterStandIn(CanvasShape.Missing);
        using var screen = new GameScreen(runtime, window, options.Quality, adjusts: options.Picture is null);
        using var sound = options.Picture is null ? PlaySounds(runtime, options) : null;
        var farewell = new Farewell(window);
        if (options.Picture is null)
        {
            // The reporter is there by then, and writes its report first.
            Bootstrapper.OnInitialized += farewell.Watch;
        }

        var hasFailed = false;
        EngineLog.Written += entry => hasFailed |= entry.Level == LogLevel.Error;
        Open(runtime, options);
        using var rehearsal = options is { Showcase: null, Picture: null } ? new MatchRehearsal(GameState) : null;

        var previous = Stopwatch.GetTimestamp();
        while (!stop.IsGiven && runtime.ExitCode is null && !window.IsCloseRequested)
        {
            var now = Stopwatch.GetTimestamp();
            runtime.RunFrame(options.Picture is null ? (float)Stopwatch.GetElapsedTime(previous, now).TotalSeconds : PictureStep);
            previous = now;
            if (options.Picture is not null && IsPictureDue(runtime, options))
            {
                window.Graphics.ReadPixels().SavePng(options.Picture);
                return runtime.ExitCode ?? (hasFailed ? 1 : 0);
            }

            window.IsInHurry = options.Showcase is null && GameState.CurrentState <= BasicGameStateNotifier.GameStates.Loading;
            window.Present();
        }

        if (HasCrashed && options.Picture is null)
        {
            farewell.Say();
        }

        return runtime.ExitCode ?? 0;
    }

    private static BasicGameStateNotifier GameState =>
        ContextRoot.GetContainerByIdentifier(ContextId.Bootstrap).Resolve<BasicGameStateNotifier>();

    private static bool HasCrashed =>
        Bootstrapper.Instance?.GetInitializer<CrashReporterInitializer>()?.CrashReporter is { HasCrashed: true };

    /// <summary>Past the menus the time counts from the beginning of the match.</summary>
    private static bool IsPictureDue(Runtime runtime, GameOptions options)
    {
        var began = options.IsPastMenus ? runtime.Scenes.FindFirst<LevelState>()?.BeganAt : 0;
        return runtime.Time.FrameCount >= PictureFrame && runtime.Time.Now - began >= options.PictureAfter;
    }

    /// <summary>The start brings the sounds to this machine first; a showcase has none.</summary>
    private static SoundOutput PlaySounds(Runtime runtime, GameOptions options)
    {
        runtime.Sounds.IsHeard = true;
        if (options.Showcase is not null)
        {
            runtime.Sounds.Load();
        }

        return new SoundOutput(runtime.Sounds.Mix);
    }

    private static void Open(Runtime runtime, GameOptions options)
    {
        if (options.Showcase is null)
        {
            runtime.Content.LoadScene("scenes/start").Now();
            return;
        }

        PlayScenes.Register();
        BotScenes.Register();
        LivelyScenes.Register();
        StoryScenes.Register();
        DisplayScene.Register();
        ScreenScenes.Register();
        BareScene.Register();
        if (!Showcase.Open(options.Showcase))
        {
            throw new OptionException($"There is no showcase '{options.Showcase}'. There are {string.Join(", ", Showcase.All)}.");
        }
    }
}
