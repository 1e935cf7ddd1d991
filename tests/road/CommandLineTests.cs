using Zell.Clankers.Start;

namespace Zell.Clankers.Tests.Road;

public sealed class CommandLineTests
{
    [Theory]
    [InlineData("", false, 5000)]
    [InlineData("-startServer -serverPort 7777 -serverPort 8888", true, 7777)]
    [InlineData("-StartServer -serverPort 70000", false, 4464)]
    [InlineData("-startServer -serverPort", true, 5000)]
    public void AServerIsToldWhatItIs(string words, bool isServer, int port)
    {
        var info = new ServerInfo(new CommandLineArguments(words.Split(' ')));
        Assert.Equal((isServer, port), (info.StartServer, info.ServerPort));
    }

    [Fact]
    public void APortMustBeANumber() =>
        Assert.Throws<FormatException>(() => new ServerInfo(new CommandLineArguments(["-serverPort", "five"])));
}
