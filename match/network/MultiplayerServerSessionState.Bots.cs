using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>The bots in a server's seats.</summary>
public sealed partial class MultiplayerServerSessionState
{
    private readonly int randomBotNameOffset = Random.Shared.Next(FakePlayerNames.Names.Count - 1);

    /// <summary>The players who left and for whom bots play on, by the network ids of these bots.</summary>
    private readonly Dictionary<int, long> standIns = [];

    private float timeUntilBotSpawn;
    private bool spawnedBotsWithTimer;

    /// <summary>When bots come.</summary>
    [Flags]
    public enum BotSpawnRules
    {
        NoBots = 0,
        FillWithBotsOnClientConnect = 1,
        FillWithBotsAfterXTime = 2,
        ReplaceDisconnectedPlayers = 4,
    }

    public void FillWithBots(int currentPlayerCount)
    {
        var botsToAdd = configuration.MaxAllowedPlayers - currentPlayerCount;
        EngineLog.Info($"botsToAdd: {botsToAdd}");
        for (var bot = 0; bot < botsToAdd; bot++)
        {
            AddBot();
        }
    }

    /// <param name="desiredNetworkId">A number that a player before him had, or -1 for any.</param>
    public void AddBot(int desiredNetworkId = -1)
    {
        var bot = session.CreatePlayer(configuration.AiBotArchetypeKey);
        var config = new PlayerConfigComponent { uniquePlayerId = GetNextUniqueId() };
        bot.AddPlayerState(session, new PlayerConfigState(config));
        AddBot(bot, desiredNetworkId, networkId => Remember(networkId, new MultiplayerPlayerData
        {
            name = FakePlayerNames.Choose(networkId + randomBotNameOffset, playerDataStorage.Values.Select(player => player.name)),
            isBot = true,
            playerConfig = config,
        }));
    }

    public void DestroyBot(int clientNetworkId)
    {
        clientNetworkIdToUniqueId.Remove(clientNetworkId);
        standIns.Remove(clientNetworkId);
        EngineLog.Info($"Bot destroyed: {clientNetworkId}");
        UnregisterAndDestroyLocalPlayer(clientNetworkId);
    }

    protected override bool OnDisconnectedPlayerAboutToBeDestroyed(int clientNetworkId, IHcPlayer player) =>
        abandoned.Contains(clientNetworkId) || !configuration.BotRules.HasFlag(BotSpawnRules.ReplaceDisconnectedPlayers);

    protected override void OnDisconnectedPlayerKeptAlive(int clientNetworkId, IHcPlayer player)
    {
        EngineLog.Info($"Replacing network client: {clientNetworkId} with a bot!");
        var leaver = GetData(clientNetworkId);
        var data = leaver with { isBot = true };
        data.playerConfig.uniquePlayerId = GetNextUniqueId();
        session.ConvertPlayerTo(player, configuration.AiBotArchetypeKey);
        player.AddPlayerState(session, new PlayerConfigState(data.playerConfig));
        AddBot(player, clientNetworkId, networkId =>
        {
            Remember(networkId, data);
            standIns[networkId] = leaver.playerConfig.uniquePlayerId;
        });
    }

    private void AddBot(IHcPlayer player, int desiredNetworkId, Action<int> networkIdAssignedCallback) =>
        EngineLog.Info($"Bot Created: {RegisterLocalPlayer(player, desiredNetworkId, networkIdAssignedCallback)}");

    /// <summary>
    /// The bot that played for somebody who comes back goes. In a full match another one does: of the team that he had and keeps, or else
    /// one that holds nobody's seat, and first his namesake. Who has started his game anew is a new guest, and only his name tells which bot
    /// played for him.
    /// </summary>
    private void MakeRoomFor(long uniqueId)
    {
        var bots = Server!.GetLocalPlayerNetworkIds();
        var (name, team) = (playerDataStorage[uniqueId].name, TeamOf(uniqueId));
        var isNameHis = !configuration.UsePlayerAuthentication && name != PlayerName.Usual;
        var isFull = Server.TotalPlayerCount - abandoned.Count > configuration.MaxAllowedPlayers;
        if (bots.Length > 0 && (isFull || standIns.ContainsValue(uniqueId)))
        {
            DestroyBot(bots.MaxBy(Fitness));
        }

        int Fitness(int bot) => standIns.GetValueOrDefault(bot) == uniqueId ? 4
            : team != TeamComponent.Team.None && TeamOf(GetPlayerUniqueIdFromClientNetworkId(bot)) == team ? 3
            : GetData(bot).name == name && (isNameHis || !standIns.ContainsKey(bot)) ? 2
            : standIns.ContainsKey(bot) ? 0 : 1;
    }

    /// <summary>Who comes back drives on with his vehicle as it is. Until now a bot has it, or he himself over his old connection.</summary>
    private void GiveBackVehicle(long uniqueId, IHcPlayer player)
    {
        var keeper = abandoned.Concat(standIns.Keys).FirstOrDefault(
            id => (standIns.TryGetValue(id, out var leaver) ? leaver : GetPlayerUniqueIdFromClientNetworkId(id)) == uniqueId);
        if (TryGetLocalPlayerEntity(keeper, out var entity))
        {
            session.SimulationWorld.Find<VehicleSpawnSystem>()?.HandOver(entity, session.GetPlayerEntity(player));
        }
    }

    private TeamComponent.Team TeamOf(long uniqueId) =>
        session.GetSessionState<GamemodeResultsSessionState>()?.GetTeamForPlayer(uniqueId) ?? TeamComponent.Team.None;

    private void FillSeats()
    {
        if (configuration.BotRules.HasFlag(BotSpawnRules.FillWithBotsOnClientConnect))
        {
            FillWithBots(Server!.TotalPlayerCount - abandoned.Count);
        }

        if (configuration.BotRules.HasFlag(BotSpawnRules.FillWithBotsAfterXTime) && !spawnedBotsWithTimer && timeUntilBotSpawn <= 0)
        {
            timeUntilBotSpawn = configuration.FillWithBotsTimer;
        }
    }

    private void OnPostEcsUpdate()
    {
        if (timeUntilBotSpawn <= 0)
        {
            return;
        }

        timeUntilBotSpawn -= Runtime.Current.Time.DeltaTime;
        if (timeUntilBotSpawn <= 0)
        {
            EngineLog.Info("Filling server with bots because spawn timer activated.");
            FillWithBots(Server!.TotalPlayerCount);
            spawnedBotsWithTimer = true;
        }
    }
}
