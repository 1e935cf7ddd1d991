using Zell.Clankers.Matches;
using Zell.Clankers.Road;
using Zell.Engine;
using Zell.Engine.Content;

namespace Zell.Clankers.Tests.App;

public sealed class GameOptionsTests
{
    [Fact]
    public void TheCommandLineSaysWhatToPlay()
    {
        var server = GameOptions.Parse(["-startServer", "-serverPort", "6000", "-level", "playground"]);
        var game = GameOptions.Parse(["-drivers", "5", "-vehicle", "scout"]);

        Assert.Equal((true, "playground"), (server.StartServer, server.Level));
        Assert.Equal((5, "scout"), (game.Drivers, game.Vehicle));
    }

    [Theory]
    [InlineData("-vehicel racer", "no option '-vehicel'")]
    [InlineData("racer", "no option 'racer'")]
    [InlineData("-headlessSeconds", "-headlessSeconds come seconds, such as 1.5, not ''")]
    [InlineData("-headlessSeconds 1,5", "not '1,5'")]
    [InlineData("-startServer -serverPort abc", "-serverPort comes a number, not 'abc'")]
    [InlineData("-picture", "a file to write, and '' is none")]
    [InlineData("-picture .", "'.' is none")]
    [InlineData("-headlessSeconds 1 -sound nowhere/match.wav", "'nowhere/match.wav' is none")]
    public void WhatItCantUnderstandIsRefused(string arguments, string message) =>
        Assert.Contains(message, Assert.Throws<OptionException>(() => GameOptions.Parse(arguments.Split(' '))).Message);

    /// <summary>Nobody shall wonder why one of them does nothing.</summary>
    [Theory]
    [InlineData("-sound match.wav", "-sound has no effect without -headlessSeconds")]
    [InlineData("-showcase coins -after 3", "-after has no effect without -picture")]
    [InlineData("-connect localhost -level course", "-level has no effect beside -connect")]
    [InlineData("-connect localhost -headlessSeconds 9 -drivers 5", "-drivers has no effect beside -connect")]
    [InlineData("-headlessSeconds 9 -size 640x480", "-size has no effect beside -headlessSeconds")]
    [InlineData("-showcase coins -name Pat", "-name has no effect beside -showcase")]
    [InlineData("-headlessClient -connect localhost", "-connect has no effect beside -headlessClient")]
    public void WhatWouldHaveNoEffectIsRefused(string arguments, string message) => WhatItCantUnderstandIsRefused(arguments, message);

    /// <summary>Scripts and backends may add what only some ways to run the program take notice of.</summary>
    [Theory]
    [InlineData("-startServer -serverPort 0 -serverjson match.json -level playground")]
    [InlineData("-startServer -headlessClient")]
    [InlineData("-vehicle scout -after 3 -startServer")]
    [InlineData("-headlessClientWarmup -headlessClient -backend localhost")]
    [InlineData("-connect localhost -name Pat -vehicle racer,scout -backend localhost -quality Low -size 640x480")]
    [InlineData("-connect localhost -headlessSeconds 9 -sound match.wav -name Pat -vehicle scout")]
    [InlineData("-level coin-haul -drivers 5 -headlessSeconds 9 -sound match.wav")]
    [InlineData("-showcase coins -picture coins.png -after 3 -size 640x480")]
    public void WhatGoesTogetherIsTaken(string arguments) =>
        GameOptions.Parse([.. arguments.Split(' '), "-serverName", "roof", "-serverSqpPort", "1", "-disableMultiplay", "-vantorCustomFolder", "other"]);

    [Theory]
    [InlineData("cellar", "racer", "There is no level 'cellar'. There are coin-haul, course, ")]
    [InlineData("course", "canoe", "There is no vehicle 'canoe'. There are buggy, ")]
    public void AMatchNeedsALevelAndAVehicleOfTheContent(string level, string vehicle, string message)
    {
        using var runtime = new Runtime();
        Assert.StartsWith(message, Assert.Throws<ContentException>(() => new MatchSetup().Choose(level, vehicle)).Message);
    }
}
