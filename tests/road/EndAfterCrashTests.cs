using Zell.Clankers.Road;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Tests.Road;

public sealed class EndAfterCrashTests
{
    [Theory]
    [InlineData(GameStates.Lobby)]
    [InlineData(GameStates.MatchResults)]
    [InlineData(GameStates.InGame, GameStates.MatchResults, GameStates.Lobby)]
    [InlineData(GameStates.InGame, GameStates.MatchResults, GameStates.MatchMakingMenu)]
    [InlineData(GameStates.InGame, GameStates.Loading)]
    public void AMatchAndItsResultAreTheLastThingThatAPlayerSees(params GameStates[] states)
    {
        var end = new EndAfterCrash();
        Assert.All(states[..^1], state => Assert.False(end.IsDue(state)));
        Assert.True(end.IsDue(states[^1]));
    }
}
