using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Physics;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;
using static Zell.Clankers.Matches.MultiplayerServerSessionState;

namespace Zell.Clankers.Tests.App;

/// <summary>Who gets which seat of a server's match.</summary>
public sealed class SeatTests : NetworkedGame
{
    private static readonly Hash128 PatsToken = new(1, 2, 3, 4);
    private static readonly Hash128 KimsToken = new(5, 6, 7, 8);

    private Configuration Assigned => new()
    {
        MaxAllowedPlayers = 2,
        BotRules = BotSpawnRules.FillWithBotsOnClientConnect | BotSpawnRules.ReplaceDisconnectedPlayers,
        PlayerAuthentications =
        [
            new AuthenticatedPlayerData { Name = "Pat", Token = PatsToken, VehicleTypes = [TypeOf("Buggy", 3), TypeOf("Racer", 3)] },
            new AuthenticatedPlayerData { Name = "Kim", Token = KimsToken },
        ],
    };

    private MultiplayerServerSessionState Seats => Server.GetSessionState<MultiplayerServerSessionState>()!;

    [Fact]
    public void BotsFillTheSeatsUntilSomebodyWantsOne()
    {
        StartServer("coin-haul", new Configuration { BotRules = BotSpawnRules.FillWithBotsOnClientConnect });
        var first = Join("Pat", "Racer");
        RunUntil(() => first.Plays && VehiclesOf(first) == 6);
        Assert.Equal(5, Seats.Server!.GetLocalPlayerNetworkIds().Length);

        var second = Join("Kim", "Scout");
        RunUntil(() => second.Plays && VehiclesOf(second) == 6 && VehiclesOf(first) == 6);
        Assert.Equal(4, Seats.Server.GetLocalPlayerNetworkIds().Length);
        var bot = Seats.Server.GetLocalPlayerNetworkIds()[0];
        Assert.Contains(first.State.GetPlayerName(bot), FakePlayerNames.Names);
        Assert.Empty(Log);
    }

    [Fact]
    public void WhoComesBackTakesHisOwnSeat()
    {
        StartServer("coin-haul", Assigned);
        var kim = Join("whoever", "Scout", token: KimsToken);
        RunUntil(() => kim.Plays);
        var pat = Join("whoever", "Racer", token: PatsToken);
        RunUntil(() => pat.Plays && VehiclesOf(kim) == 2);
        Assert.Equal("Pat", kim.State.GetPlayerName(pat.Id));
        Assert.Equal(TypeOf("Racer", 3), pat.Entities.Read<VehicleTypeIdentifier>(pat.Vehicle).Value);
        var (uniqueId, team, vehicle) = (UniqueIdOf(pat), TeamOf(pat), VehicleAtServer(pat.Id));

        // His old connection is still there.
        var again = Join("whoever", "Racer", token: PatsToken);
        RunUntil(() => again.Plays && VehiclesOf(kim) == 2 && Seats.Server!.TotalPlayerCount == 2);
        Assert.Equal((uniqueId, team, vehicle), (UniqueIdOf(again), TeamOf(again), VehicleAtServer(again.Id)));

        // A bot has taken over.
        again.Session.Dispose();
        RunUntil(() => Seats.Server!.GetLocalPlayerNetworkIds().Length == 1);
        RunFrames(60);
        Assert.Equal(2, VehiclesOf(kim));
        var third = Join("whoever", "Racer", token: PatsToken);
        RunUntil(() => third.Plays && Seats.Server!.GetLocalPlayerNetworkIds().Length == 0 && VehiclesOf(kim) == 2);
        Assert.Equal((uniqueId, team, vehicle), (UniqueIdOf(third), TeamOf(third), VehicleAtServer(third.Id)));
        Assert.Equal("Pat", kim.State.GetPlayerName(third.Id));

        HcNetDisconnectReason? reason = null;
        var stranger = Join("Pat", "Racer", token: new Hash128(1, 2, 3, 5));
        stranger.State.LocalClientDisconnected += why => reason = why;
        RunUntil(() => reason is not null);
        Assert.Equal(HcNetDisconnectReason.NotInvited, reason);
        Assert.Empty(Log);
    }

    /// <summary>Friends call a server by its address, and it has no list of them.</summary>
    [Fact]
    public void AGuestComesBackToHisSeatToo()
    {
        StartServer("coin-haul", new Configuration { BotRules = BotSpawnRules.FillWithBotsOnClientConnect | BotSpawnRules.ReplaceDisconnectedPlayers });
        var pat = Join("Pat", "Racer", token: PatsToken);
        RunUntil(() => pat.Plays && VehiclesOf(pat) == 6);
        var (team, vehicle) = (TeamOf(pat), VehicleAtServer(pat.Id));
        pat.Session.Dispose();
        RunUntil(() => Seats.Server!.GetLocalPlayerNetworkIds().Length == 6);
        var again = Join("Pat", "Racer", token: PatsToken);
        RunUntil(() => again.Plays && VehiclesOf(again) == 6);
        Assert.Equal((team, vehicle), (TeamOf(again), VehicleAtServer(again.Id)));

        // Now he has ended his game and started it anew.
        again.Session.Dispose();
        RunUntil(() => Seats.Server!.GetLocalPlayerNetworkIds().Length == 6);
        var anew = Join("Pat", "Racer", token: KimsToken);
        RunUntil(() => anew.Plays && VehiclesOf(anew) == 6);
        Assert.DoesNotContain(Seats.Server!.GetLocalPlayerNetworkIds(), bot => anew.State.GetPlayerName(bot) == "Pat");
    }

    /// <summary>Friends who have not said how they are called all have the same name.</summary>
    [Fact]
    public void NobodyGetsTheSeatOfANamesakeWhoComesBack()
    {
        StartServer("coin-haul", new Configuration { BotRules = BotSpawnRules.FillWithBotsOnClientConnect | BotSpawnRules.ReplaceDisconnectedPlayers });
        var first = Join("Player", "Racer", token: PatsToken);
        RunUntil(() => first.Plays && VehiclesOf(first) == 6);
        var (team, vehicle) = (TeamOf(first), VehicleAtServer(first.Id));
        first.Session.Dispose();
        RunUntil(() => Seats.Server!.GetLocalPlayerNetworkIds().Length == 6);
        var other = Join("Player", "Scout", token: KimsToken);
        RunUntil(() => other.Plays && VehiclesOf(other) == 6);
        var again = Join("Player", "Racer", token: PatsToken);
        RunUntil(() => again.Plays && VehiclesOf(again) == 6);
        Assert.Equal((team, vehicle), (TeamOf(again), VehicleAtServer(again.Id)));
    }

    /// <summary>The game offers its players the names that bots have, too.</summary>
    [Fact]
    public void WhoIsCalledLikeABotGetsItsSeat()
    {
        StartServer("coin-haul", new Configuration { BotRules = BotSpawnRules.FillWithBotsOnClientConnect });
        var first = Join("Pat", "Racer");
        RunUntil(() => first.Plays && VehiclesOf(first) == 6);
        var name = first.State.GetPlayerName(Seats.Server!.GetLocalPlayerNetworkIds().Max());
        var second = Join(name, "Scout");
        RunUntil(() => second.Plays && VehiclesOf(second) == 6);
        Assert.DoesNotContain(Seats.Server.GetLocalPlayerNetworkIds(), bot => second.State.GetPlayerName(bot) == name);
    }

    /// <summary>And nobody starts in the middle of the level, as who finds no spawn point of his team does.</summary>
    [Fact]
    public void TeamsStayEvenHoweverPlayersComeAndGo()
    {
        var tokens = Enumerable.Range(0, 6).Select(player => new Hash128(1, 0, 0, (uint)player)).ToArray();
        StartServer("coin-haul", Assigned with
        {
            MaxAllowedPlayers = 6,
            PlayerAuthentications = [.. tokens.Select((token, player) => new AuthenticatedPlayerData { Name = $"{player}", Token = token })],
        });
        Server.CreateAndAddSessionState<GamemodeResultsSessionState>();
        var here = new Dictionary<int, Player>();
        var random = new Random(11);
        for (var change = 0; change < 24; change++)
        {
            var player = random.Next(tokens.Length);
            if (here.Remove(player, out var leaver) && change % 3 > 0)
            {
                leaver.Session.Dispose();
                RunUntil(() => Seats.Server!.ConnectedClientCount == here.Count);
            }
            else
            {
                // Perhaps he comes anew while his old connection is still there.
                here[player] = Join("whoever", "Racer", token: tokens[player]);
                RunUntil(() => here[player].Plays);
            }

            RunFrames(10);
            var vehicles = Server.EntityManager.Query<VehicleEntity, TeamComponent>().ToArray();
            var teams = vehicles.CountBy(vehicle => Server.EntityManager.Read<TeamComponent>(vehicle).Value).ToDictionary();
            Assert.True(teams.Count == 2 && teams.Values.All(count => count == 3), $"{change}: {string.Join(", ", teams)}");
            Assert.All(vehicles, vehicle => Assert.True(Server.EntityManager.Read<Translation>(vehicle).Value.Length() > 5, $"{change}"));
        }

        Assert.Empty(Log);
    }

    /// <summary>Or friends who take turns at a server play four against two.</summary>
    [Fact]
    public void WhoseSeatAnotherHasGotMeanwhileMakesTheTeamsEven()
    {
        StartServer("coin-haul", new Configuration { MaxAllowedPlayers = 2, BotRules = BotSpawnRules.ReplaceDisconnectedPlayers });
        var pat = Join("Pat", "Racer", token: PatsToken);
        RunUntil(() => pat.Plays);
        var kim = Join("Kim", "Racer", token: KimsToken);
        RunUntil(() => kim.Plays);
        Leave(kim);
        var third = Join("Sam", "Racer", token: new Hash128(9, 9, 9, 9));
        RunUntil(() => third.Plays && VehiclesOf(third) == 2);
        Leave(pat);
        var again = Join("Kim", "Racer", token: KimsToken);
        RunUntil(() => again.Plays && VehiclesOf(again) == 2 && TeamOf(again) != TeamComponent.Team.None);
        Assert.NotEqual(TeamOf(third), TeamOf(again));

        void Leave(Player player)
        {
            player.Session.Dispose();
            RunUntil(() => Seats.Server!.GetLocalPlayerNetworkIds().Length == 1);
        }
    }

    [Fact]
    public void WhoWaitsGetsTheSeatOfSomebodyWhoLeaves()
    {
        StartServer("playground", maxPlayers: 1);
        var first = Join("Pat", "Racer");
        RunUntil(() => first.Plays);
        var second = Join("Kim", "Scout", secondsToCall: 15);
        var isLost = false;
        second.State.LocalClientDisconnected += _ => isLost = true;
        RunFrames(150);
        Assert.False(isLost || second.Plays);

        first.Session.Dispose();
        RunUntil(() => second.Plays);
        Assert.False(isLost);
        Assert.Empty(Log);
    }

    /// <summary>However shortly one leaves before or after the other asks.</summary>
    [Fact]
    public void NobodyGetsASeatThatABotTakesOver()
    {
        StartServer("playground", new Configuration { MaxAllowedPlayers = 1, BotRules = BotSpawnRules.ReplaceDisconnectedPlayers });
        var here = Join("Pat", "Racer");
        RunUntil(() => here.Plays);
        for (var frames = 0; frames < 30; frames++)
        {
            var next = Join("Kim", "Scout", secondsToCall: 15);
            RunFrames(frames);
            here.Session.Dispose();
            RunUntil(() => next.Plays);
            RunFrames(10);
            Assert.Equal(1, Seats.Server!.TotalPlayerCount);
            here = next;
        }
    }

    [Fact]
    public void WhoIsTurnedOutBeforeHeWasLetInCallsAgain()
    {
        StartServer("playground");
        var player = Join("Pat", "Racer", secondsToCall: 15);
        RunUntil(() => Seats.Server!.GetAllNetworkIds().Length == 1);
        Assert.Equal(0, Seats.Server!.ConnectedClientCount);
        var caller = Seats.Server.GetNetworkEntity(Seats.Server.GetAllNetworkIds()[0]);
        Server.EntityManager.Add(caller, new HcNetRequestDisconnectComponent { reason = HcNetDisconnectReason.Requested });
        RunUntil(() => player.State.Client!.ClientStatus == HcNetworkClientStatus.Disconnected);
        RunUntil(() => player.Plays);
        Assert.Empty(Log);
    }

    [Fact]
    public void AnotherVersionIsRefusedWithThatReason()
    {
        StartServer("playground");
        HcNetDisconnectReason? reason = null;
        var player = Join("Pat", "Racer", version: 1);
        player.State.LocalClientDisconnected += why => reason = why;
        RunUntil(() => reason is not null);
        Assert.Equal(HcNetDisconnectReason.OtherVersion, reason);
    }

    private Entity VehicleAtServer(int playerId) => Server.GetSessionState<SimulationSessionState>()!.GetVehicleEntityForPlayerId(playerId);

    private static int VehiclesOf(Player player) => player.Entities.Query<VehicleEntity>().Count;

    private static TeamComponent.Team TeamOf(Player player) => player.Entities.Read<TeamComponent>(player.Vehicle).Value;

    private long UniqueIdOf(Player player) => Seats.GetPlayerUniqueIdFromClientNetworkId(player.Id);
}
