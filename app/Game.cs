using System.Diagnostics;
using System.Net;
using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Clankers.Road;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Desktop;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;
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

    public static int Run(string[] arguments)
    {
        EngineLog.Written += entry =>
            Console.Error.WriteLine(entry.Exception is null ? entry.Message : $"{entry.Message}\n{entry.Exception}");
        try
        {
            return Run(GameOptions.Parse(arguments));
        }
        catch (Exception mistake) when (mistake is OptionException or ContentException)
        {
            EngineLog.Error(mistake.Message);
            return 1;
        }
    }

    private static int Run(GameOptions options)
    {
        if (options.StartServer)
        {
            return DedicatedServer.Run(() => options.ChooseMatch("coin-haul"), options.ServerPort);
        }

        return options.HeadlessSeconds is { } seconds ? HeadlessMatch.Run(() => options.ChooseMatch(), seconds, options.Sound) : Show(options);
    }

    private static int Show(GameOptions options)
    {
        if (!DesktopWindow.HasDisplay && options.Picture is null)
        {
            throw new OptionException(
                "There is no display to open a window on. -headlessSeconds 30 plays without one, -picture FILE saves what it would show.");
        }

        var server = options.Connect is null ? null : ServerAddress.Find(options.Connect);
        if (options.Connect is not null && server is null)
        {
            throw new OptionException($"There is no server '{options.Connect}'. Say it as host or as host:port.");
        }

        using var stop = new StopSignal();
        using var runtime = new Runtime { DataFolder = DataFolder.OfProgram(Name) };
        using var window = new DesktopWindow(new WindowSettings { Title = Name, Width = options.Size.Width, Height = options.Size.Height });
        window.Connect(runtime);
        ModelFile.Register(runtime.Content);
        runtime.Content.RegisterStandIn(CanvasShape.Missing);
        using var screen = new GameScreen(runtime, window, options.Quality, adjusts: options.Picture is null);
        using var sound = options.Picture is null ? PlaySounds(runtime) : null;
        using var visit = server is null ? null : Visit(options, server);
        using var match = visit is null && options.HasMatch ? CreateMatch(options) : null;
        match?.Initialize();
        var start = match is null && visit is null ? Open(runtime, options) : null;
        runtime.Loop.Append(FramePhase.Update, typeof(Game), () => GoBack(runtime, window));

        var previous = Stopwatch.GetTimestamp();
        while (!stop.IsGiven
            && runtime.ExitCode is null
            && !window.IsCloseRequested
            && start is not ({ HasEnded: true } or { HasFailed: true })
            && match is not { HasFailed: true })
        {
            var now = Stopwatch.GetTimestamp();
            runtime.RunFrame(options.Picture is null ? (float)Stopwatch.GetElapsedTime(previous, now).TotalSeconds : PictureStep);
            previous = now;
            if (options.Picture is not null && runtime.Time.FrameCount >= PictureFrame && runtime.Time.Now >= options.PictureAfter)
            {
                window.Graphics.ReadPixels().SavePng(options.Picture);
                break;
            }

            window.Present();
        }

        if (start is { HasCrashed: true } && options.Picture is null)
        {
            window.Tell("Something went wrong, so the game has to close; a report of it is kept.");
        }

        return start is { HasFailed: true } || match is { HasFailed: true } || visit is { HasFailed: true } ? 1 : runtime.ExitCode ?? 0;
    }

    private static SoundOutput PlaySounds(Runtime runtime)
    {
        runtime.Sounds.Load();
        return new SoundOutput(runtime.Sounds.Mix);
    }

    private static LevelHalcyonRunner CreateMatch(GameOptions options)
    {
        var setup = options.ChooseMatch();
        return setup.CreateRunner(MatchPicture.Of(setup));
    }

    private static ServerVisit Visit(GameOptions options, IPEndPoint server)
    {
        var setup = options.ChooseMatch();
        setup.Network.DesiredConnectionMode = MultiplayerContext.ConnectionMode.Client;
        setup.Network.DesiredClientEndPoint = server;
        return new ServerVisit(setup);
    }

    private static StartUp? Open(Runtime runtime, GameOptions options)
    {
        if (options.Showcase is null)
        {
            return new StartUp(runtime);
        }

        PlayScenes.Register();
        LivelyScenes.Register();
        DisplayScene.Register();
        ScreenScenes.Register();
        return Showcase.Open(options.Showcase)
            ? null
            : throw new OptionException($"There is no showcase '{options.Showcase}'. There are {string.Join(", ", Showcase.All)}.");
    }

    /// <summary>To the screen before, and from the first one, or where there are no screens, out of the program.</summary>
    private static void GoBack(Runtime runtime, DesktopWindow window)
    {
        if (runtime.Canvases.WantsBack && !runtime.Canvases.GoBack())
        {
            window.RequestClose();
        }
    }
}
