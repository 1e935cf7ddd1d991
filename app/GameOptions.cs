using System.Globalization;

namespace Zell.Clankers.App;

/// <summary>
/// What the command line may ask for, such as <c>-level course -vehicle racer</c>, <c>-startServer -serverPort 5000</c>,
/// <c>-connect localhost:5000</c> or <c>-showcase coins -picture coins.png -after 3</c>.
/// </summary>
internal sealed record GameOptions
{
    /// <summary>Plays a match of so many seconds without a window and tells how it went.</summary>
    public float? HeadlessSeconds { get; private init; }

    /// <summary>Goes straight into a match, past the menus.</summary>
    public MatchSelection? Match { get; private init; }

    /// <summary>Is the server of a match, without a window.</summary>
    public bool StartServer { get; private init; }

    public int ServerPort { get; private init; } = ServerAddress.DefaultPort;

    /// <summary>Joins the match of the server there.</summary>
    public string? Connect { get; private init; }

    /// <summary>Shows one of the scenes in which things can be looked at alone, instead of the game.</summary>
    public string? Showcase { get; private init; }

    /// <summary>Saves a picture of the window there and ends.</summary>
    public string? Picture { get; private init; }

    /// <summary>After so many seconds of the game, however long they take to draw.</summary>
    public float PictureAfter { get; private init; }

    public static GameOptions Parse(ReadOnlySpan<string> arguments)
    {
        var options = new GameOptions { StartServer = arguments.Contains("-startServer") };
        for (var i = 0; i + 1 < arguments.Length; i++)
        {
            var value = arguments[i + 1];
            options = arguments[i] switch
            {
                "-headlessSeconds" => options with { HeadlessSeconds = float.Parse(value, CultureInfo.InvariantCulture) },
                "-level" => options with { Match = (options.Match ?? new MatchSelection()) with { Level = value } },
                "-vehicle" => options with { Match = (options.Match ?? new MatchSelection()) with { Vehicle = value } },
                "-name" => options with { Match = (options.Match ?? new MatchSelection()) with { PlayerName = value } },
                "-drivers" => options with
                {
                    Match = (options.Match ?? new MatchSelection()) with { Drivers = int.Parse(value, CultureInfo.InvariantCulture) },
                },
                "-serverPort" => options with { ServerPort = ushort.Parse(value, CultureInfo.InvariantCulture) },
                "-connect" => options with { Connect = value },
                "-showcase" => options with { Showcase = value },
                "-picture" => options with { Picture = value },
                "-after" => options with { PictureAfter = float.Parse(value, CultureInfo.InvariantCulture) },
                _ => options,
            };
        }

        return options;
    }
}
