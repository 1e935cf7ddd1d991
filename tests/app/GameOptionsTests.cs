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
        var options = GameOptions.Parse(["-startServer", "-serverPort", "6000", "-level", "playground", "-vehicle", "scout"]);

        Assert.True(options.StartServer);
        Assert.Equal(("playground", "scout"), (options.Level, options.Vehicle));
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

    [Theory]
    [InlineData("cellar", "racer", "There is no level 'cellar'. There are coin-haul, course, ")]
    [InlineData("course", "canoe", "There is no vehicle 'canoe'. There are allrounder, ")]
    public void AMatchNeedsALevelAndAVehicleOfTheContent(string level, string vehicle, string message)
    {
        using var runtime = new Runtime();
        Assert.StartsWith(message, Assert.Throws<ContentException>(() => new MatchSetup().Choose(level, vehicle)).Message);
    }
}
