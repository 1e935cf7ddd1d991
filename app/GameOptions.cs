using System.Globalization;

namespace Zell.Clankers.App;

/// <summary>What the command line may ask of the game's window, such as <c>-showcase chase -picture chase.png</c>.</summary>
internal sealed record GameOptions
{
    /// <summary>Ends by itself after so many seconds; it has failed if anything went wrong on the way.</summary>
    public float? Seconds { get; private init; }

    /// <summary>Shows one of the scenes in which things can be looked at alone, instead of the game.</summary>
    public string? Showcase { get; private init; }

    /// <summary>Saves a picture of the window there and ends.</summary>
    public string? Picture { get; private init; }

    public static GameOptions Parse(ReadOnlySpan<string> arguments)
    {
        var options = new GameOptions();
        for (var i = 0; i + 1 < arguments.Length; i++)
        {
            var value = arguments[i + 1];
            options = arguments[i] switch
            {
                "-headlessSeconds" => options with { Seconds = float.Parse(value, CultureInfo.InvariantCulture) },
                "-showcase" => options with { Showcase = value },
                "-picture" => options with { Picture = value },
                _ => options,
            };
        }

        return options;
    }
}
