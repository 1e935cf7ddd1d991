using System.Text;
using Zell.Clankers.Matchmaking;
using Zell.Clankers.Road;
using Zell.Vantor;

namespace Zell.Clankers.Tests.Road;

public sealed class MatchSearchTests
{
    [Theory]
    [InlineData("1.4.2", "gameMode 8, gameVersionMajor 1, gameVersionMinor 4, gameVersionPatch 2, password 3")]
    [InlineData("1.4", "gameMode 9")]
    [InlineData("1.4.x", "gameMode 9")]
    public void PlayersOfOneVersionAndGroupMeet(string version, string attributes) => Assert.Equal(attributes, string.Join(", ", MatchSearch
        .BuildTicketAttributes(version, MatchmakingMode.RooftopJoinSixPlayerVorazAreVudeGame, 3).Select(pair => $"{pair.Key} {pair.Value}")));

    [Theory]
    [InlineData("gameMode", "customProperties", "missing gameVersionMajor")]
    [InlineData("gameMode gameVersionMajor gameVersionMinor gameVersionPatch", "qosticketinfo", "missing customProperties")]
    public void WithoutWhatTheBackendNeedsNothingIsSent(string attributes, string property, string message)
    {
        CreateTicketError? error = null;
        new ClankersMatchApiWrapper(new JsonRpcMock(), new VantorRunConfiguration()).CreateTicket(
            attributes.Split(' ').ToDictionary(name => name, _ => 1.0),
            new Dictionary<string, byte[]> { [property] = Encoding.UTF8.GetBytes("{}") },
            _ => Assert.Fail("A ticket."),
            refusal => error = refusal);
        Assert.Equal(new CreateTicketError(-1, message), error);
    }
}
