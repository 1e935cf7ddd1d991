using System.Text;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine.Transport;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.App;

/// <summary>What players and servers say before the match, byte by byte: peers rely on it.</summary>
public class HandshakeTests
{
    [Fact]
    public void ARequestIsReadAsItWasWritten()
    {
        var request = new MutliplayerHandshakeRequestData
        {
            authenticationToken = new Hash128(1, 2, 3, 4),
            desiredStartingVehicleId = 5,
            funnelId = -1,
        };
        request.SetDesiredName("Pät");
        var writer = new BitWriter(new byte[100]);
        request.Serialize(ref writer);
        var bytes = writer.Finish();

        var name = "0400" + Convert.ToHexString(Encoding.UTF8.GetBytes("Pät"));
        Assert.Equal("01000000020000000300000004000000" + name + "05000000" + "FFFFFFFFFFFFFFFF", Convert.ToHexString(bytes));
        var reader = new BitReader(bytes);
        var read = default(MutliplayerHandshakeRequestData);
        read.Deserialize(ref reader);
        Assert.Equal(request, read);
    }

    [Fact]
    public void AnAnswerSaysWhichMatchItIsAndWhoThePlayerIs()
    {
        var answer = new MutliplayerHandshakeResponseData
        {
            serverData = new MultiplayerServerData { matchId = 7, levelIndex = 2, gamemodeIndex = 1 },
            LocalPlayerData = new MultiplayerPlayerData
            {
                name = "Kim",
                playerConfig = new PlayerConfigComponent { startingVehicleId = 3, uniquePlayerId = 9 },
            },
        };
        var writer = new BitWriter(new byte[100]);
        answer.Serialize(ref writer);
        var bytes = writer.Finish();

        var server = "0700000000000000" + "02000000" + "01000000";
        var player = "03004B696D" + "00" + "03000000" + "0900000000000000";
        Assert.Equal(server + player, Convert.ToHexString(bytes));
        var reader = new BitReader(bytes);
        var read = default(MutliplayerHandshakeResponseData);
        read.Deserialize(ref reader);
        Assert.Equal(answer, read);
    }

    [Theory]
    [InlineData(null, "INVALID")]
    [InlineData("\n", "INVALID")]
    [InlineData(" \u3000\u200B\u3164 ", "INVALID")]
    [InlineData("\u202E taP\u2028\u00A0 !", "taP !")]
    [InlineData("0123456789012345678901234567\U0001F697\U0001F697", "0123456789012345678901234567\U0001F697")]
    [InlineData("Pat\nPlayer Connected: 1", "PatPlayer Connected: 1")]
    [InlineData("0123456789012345678901234567890123456789", "0123456789012345678901234567890")]
    public void ANameIsAShortLine(string? name, string expected)
    {
        var request = default(MutliplayerHandshakeRequestData);
        request.SetDesiredName(name);
        Assert.Equal(expected, request.desiredName);
    }
}
