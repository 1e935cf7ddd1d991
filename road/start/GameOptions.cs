using System.Globalization;
using System.Net;
using Zell.Clankers.Automation;
using Zell.Clankers.Matches;
using Zell.Clankers.Start;
using Zell.Engine.Content;

namespace Zell.Clankers.Road;

/// <summary>
/// What the command line may ask for, such as <c>-level course -vehicle racer</c>, <c>-startServer -serverPort 5000</c>,
/// <c>-connect localhost:5000</c> or <c>-showcase coins -picture coins.png -after 3</c>.
/// </summary>
public sealed record GameOptions
{
    /// <summary>Each has a place and a name.</summary>
    private const int MostDrivers = 14;

    private const string All =
        "-level NAME, -vehicle NAME, -drivers COUNT, -name PLAYER, -startServer, -serverPort PORT, -serverjson FILE, -disableMultiplay, "
        + "-connect HOST:PORT, -showcase NAME, -picture FILE, -after SECONDS, -quality PROFILE, -size 1280x720, -headlessSeconds SECONDS, -sound FILE, "
        + "-headlessClient, -headlessClientWarmup, -vantorCustomFolder FOLDER, -backend ADDRESS";

    /// <summary>What other parts of the program read by themselves, such as <see cref="ServerInfo"/>.</summary>
    private static readonly string[] Flags =
        [
            ServerInfo.ArgumentNames.StartServer, ServerInfo.ArgumentNames.DisableMultiplay, HeadlessClientManager.ArgumentNames.HeadlessClient,
            HeadlessClientManager.ArgumentNames.HeadlessClientWarmup,
        ];

    private static readonly string[] Ports = [ServerInfo.ArgumentNames.ServerPort, ServerInfo.ArgumentNames.ServerSqpPort];

    private static readonly string[] ReadElsewhere =
    [
        .. Ports, ServerInfo.ArgumentNames.MultiplayServerJsonPath, ServerInfo.ArgumentNames.ServerName, "-vantorCustomFolder",
    ];

    /// <summary>Plays a match of so many seconds without a window and tells how it went.</summary>
    public float? HeadlessSeconds { get; private init; }

    /// <summary>Saves what would be heard of a match without a window there.</summary>
    public string? Sound { get; private init; }

    /// <summary>Whether to go straight into a match, past the menus.</summary>
    public bool HasMatch { get; private init; }

    /// <summary>Nothing where the program may choose.</summary>
    public string? Level { get; private init; }

    public string Vehicle { get; private init; } = "buggy";

    /// <summary>What others see over the player's vehicle.</summary>
    public string PlayerName { get; private init; } = Simulation.PlayerName.Usual;

    /// <summary>How many bots play along.</summary>
    public int Drivers { get; private init; }

    /// <summary>Is the server of a match, without a window.</summary>
    public bool StartServer { get; private init; }

    /// <summary>Plays by itself, without a window.</summary>
    public bool IsHeadlessClient { get; private init; }

    /// <summary>Joins the match of the server there.</summary>
    public string? Connect { get; private init; }

    /// <summary>Shows one of the scenes in which things can be looked at alone, instead of the game.</summary>
    public string? Showcase { get; private init; }

    /// <summary>Saves a picture of the window there and ends.</summary>
    public string? Picture { get; private init; }

    /// <summary>The profile of this run, instead of the one that the game chooses for the machine.</summary>
    public string? Quality { get; private init; }

    /// <summary>Of the window and of pictures.</summary>
    public (int Width, int Height) Size { get; private init; } = (1280, 720);

    /// <summary>After so many seconds of the game, or of the match past the menus, however long they take to draw.</summary>
    public float PictureAfter { get; private init; }

    /// <summary>Whether there is no lobby around the match.</summary>
    public bool IsPastMenus => !StartServer && (HasMatch || Connect is not null);

    /// <exception cref="OptionException">Something can't be understood, or would have no effect.</exception>
    public static GameOptions Parse(ReadOnlySpan<string> arguments)
    {
        var options = new GameOptions();
        var given = new List<string>();
        for (var i = 0; i < arguments.Length; i++)
        {
            var name = arguments[i];
            given.Add(name);
            options = Flags.Contains(name)
                ? options with
                {
                    StartServer = options.StartServer || name == ServerInfo.ArgumentNames.StartServer,
                    IsHeadlessClient = options.IsHeadlessClient || name.StartsWith(HeadlessClientManager.ArgumentNames.HeadlessClient, StringComparison.Ordinal),
                }
                : options.With(name, ++i < arguments.Length ? arguments[i] : "");
        }

        // The command of a server stands in a file, and must go on to work.
        if (options.StartServer)
        {
            return options;
        }

        // Scripts may add what is read elsewhere to any command.
        foreach (var name in given.Except([.. Flags, .. ReadElsewhere]))
        {
            OptionsTogether.Check(name, given);
        }

        return options;
    }

    /// <exception cref="OptionException">There is no such machine.</exception>
    public IPEndPoint FindServer() => ServerAddress.Find(Connect!)
        ?? throw new OptionException($"There is no server '{Connect}'. Say it as host or as host:port.");

    /// <summary>Says what is played next.</summary>
    /// <exception cref="ContentException">There is no such level or vehicle.</exception>
    public MatchSetup ChooseMatch(MatchSetup setup, string usualLevel = "course")
    {
        setup.Player.SetPlayerName(PlayerName);
        return setup.Choose(Level ?? usualLevel, Vehicle, Drivers);
    }

    private GameOptions With(string name, string value) => name switch
    {
        "-headlessSeconds" => this with { HeadlessSeconds = ParseSeconds(name, value) },
        "-sound" => this with { Sound = ParseFile(name, value) },
        "-level" => this with { HasMatch = true, Level = value },
        "-vehicle" => this with { HasMatch = true, Vehicle = value },
        "-name" => this with { HasMatch = true, PlayerName = value },
        "-drivers" => this with { HasMatch = true, Drivers = ParseDrivers(value) },
        "-connect" => this with { Connect = value is "" or ['-', ..] ? throw new OptionException("After -connect comes a server, as host or as host:port.") : value },
        "-showcase" => this with { Showcase = value },
        "-quality" => this with { Quality = value },
        "-picture" => this with { Picture = ParseFile(name, value) },
        "-size" => this with { Size = ParseSize(value) },
        "-after" => this with { PictureAfter = ParseSeconds(name, value) },
        "-backend" => this,   // the start of the game reads it
        _ when Ports.Contains(name) && value.Length > 0 && !int.TryParse(value, CultureInfo.InvariantCulture, out var _) =>
            throw new OptionException($"After {name} comes a number, not '{value}'."),
        _ when ReadElsewhere.Contains(name) => this,
        _ => throw new OptionException($"There is no option '{name}'. There are {All}."),
    };

    private static (int Width, int Height) ParseSize(string value) =>
        value.Split('x') is [var width, var height] && int.TryParse(width, out var x) && int.TryParse(height, out var y) && x > 0 && y > 0
            ? (x, y)
            : throw new OptionException($"After -size come width and height, such as 1280x720, not '{value}'.");

    private static int ParseDrivers(string value) => int.TryParse(value, CultureInfo.InvariantCulture, out var count) && count is >= 0 and <= MostDrivers
        ? count
        : throw new OptionException($"After -drivers comes a number from 0 to {MostDrivers}, not '{value}'.");

    private static float ParseSeconds(string name, string value) =>
        float.TryParse(value, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds) && float.IsFinite(seconds) && seconds >= 0
            ? seconds
            : throw new OptionException($"After {name} come seconds, such as 1.5, not '{value}'.");

    /// <summary>Tries it now, as the file is written only at the end.</summary>
    private static string ParseFile(string name, string value)
    {
        try
        {
            var isNew = !File.Exists(value);
            File.OpenWrite(value).Dispose();
            if (isNew)
            {
                File.Delete(value);
            }

            return value;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or ArgumentException)
        {
            throw new OptionException($"After {name} comes a file to write, and '{value}' is none that can be written.");
        }
    }
}

/// <summary>The command line asks for something that can't be had. The message is for whoever wrote it.</summary>
public sealed class OptionException(string message) : Exception(message);
