using System.Globalization;
using Zell.Clankers.Matches;

namespace Zell.Clankers.App;

/// <summary>
/// What the command line may ask for, such as <c>-level course -vehicle racer</c>, <c>-startServer -serverPort 5000</c>,
/// <c>-connect localhost:5000</c> or <c>-showcase coins -picture coins.png -after 3</c>.
/// </summary>
internal sealed record GameOptions
{
    private const string All =
        "-level NAME, -vehicle NAME, -drivers COUNT, -name PLAYER, -startServer, -serverPort PORT, -connect HOST:PORT, "
        + "-showcase NAME, -picture FILE, -after SECONDS, -quality PROFILE, -size 1280x720, -headlessSeconds SECONDS, -sound FILE";

    /// <summary>Plays a match of so many seconds without a window and tells how it went.</summary>
    public float? HeadlessSeconds { get; private init; }

    /// <summary>Saves what would be heard of a match without a window there.</summary>
    public string? Sound { get; private init; }

    /// <summary>Whether to go straight into a match, past the menus.</summary>
    public bool HasMatch { get; private init; }

    /// <summary>Nothing where the program may choose.</summary>
    public string? Level { get; private init; }

    public string Vehicle { get; private init; } = "allrounder";

    /// <summary>What others see over the player's vehicle.</summary>
    public string PlayerName { get; private init; } = "Player";

    /// <summary>How many bots play along.</summary>
    public int Drivers { get; private init; }

    /// <summary>Is the server of a match, without a window.</summary>
    public bool StartServer { get; private init; }

    public int ServerPort { get; private init; } = ServerAddress.DefaultPort;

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

    /// <summary>After so many seconds of the game, however long they take to draw.</summary>
    public float PictureAfter { get; private init; }

    /// <exception cref="OptionException">Something can't be understood.</exception>
    public static GameOptions Parse(ReadOnlySpan<string> arguments)
    {
        var options = new GameOptions();
        for (var i = 0; i < arguments.Length; i++)
        {
            var name = arguments[i];
            options = name == "-startServer"
                ? options with { StartServer = true }
                : options.With(name, ++i < arguments.Length ? arguments[i] : "");
        }

        return options;
    }

    /// <exception cref="ContentException">There is no such level or vehicle.</exception>
    public MatchSetup ChooseMatch(string usualLevel = "course")
    {
        var setup = new MatchSetup();
        setup.Player.SetPlayerName(PlayerName);
        return setup.Choose(Level ?? usualLevel, Vehicle, Drivers);
    }

    private GameOptions With(string name, string value) => name switch
    {
        "-headlessSeconds" => this with { HeadlessSeconds = Number<float>(name, value) },
        "-sound" => this with { Sound = value },
        "-level" => this with { HasMatch = true, Level = value },
        "-vehicle" => this with { HasMatch = true, Vehicle = value },
        "-name" => this with { HasMatch = true, PlayerName = value },
        "-drivers" => this with { HasMatch = true, Drivers = Number<byte>(name, value) },
        "-serverPort" => this with { ServerPort = Number<ushort>(name, value) },
        "-connect" => this with { Connect = value },
        "-showcase" => this with { Showcase = value },
        "-quality" => this with { Quality = value },
        "-picture" => this with { Picture = value },
        "-size" => this with { Size = ParseSize(value) },
        "-after" => this with { PictureAfter = Number<float>(name, value) },
        _ => throw new OptionException($"There is no option '{name}'. There are {All}."),
    };

    private static (int Width, int Height) ParseSize(string value) =>
        value.Split('x') is [var width, var height] && int.TryParse(width, out var x) && int.TryParse(height, out var y) && x > 0 && y > 0
            ? (x, y)
            : throw new OptionException($"After -size come width and height, such as 1280x720, not '{value}'.");

    private static T Number<T>(string name, string value)
        where T : struct, IParsable<T> =>
        T.TryParse(value, CultureInfo.InvariantCulture, out var number)
            ? number
            : throw new OptionException($"After {name} comes a number, not '{value}'.");
}

/// <summary>The command line asks for something that can't be had. The message is for whoever wrote it.</summary>
internal sealed class OptionException(string message) : Exception(message);
