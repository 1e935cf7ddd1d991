using Zell.Clankers.Codecs;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>Somebody whom a matchmaker has assigned to the match.</summary>
public sealed class AuthenticatedPlayerData
{
    public required string Name { get; init; }

    /// <summary>By this the player is recognised. A secret.</summary>
    public required Hash128 Token { get; init; }

    public long CoreUserId { get; init; }

    public long FunnelId { get; init; }

    /// <summary>The vehicle types that he has; none if nobody knows them.</summary>
    public IReadOnlyList<int> VehicleTypes { get; init; } = [];
}

public sealed partial class MultiplayerServerSessionState
{
    public sealed record Configuration
    {
        public IHcNetDriverConfiguration DriverConfiguration { get; init; } = new HcNetDriverConfiguration();

        public IHcNetEntitySerializer Serializer { get; init; } = new ClankersNetworkSerializer();

        /// <summary>The seats of the match, for people and bots together.</summary>
        public int MaxAllowedPlayers { get; init; } = 6;

        /// <summary>Who may play; empty where everybody may.</summary>
        public IReadOnlyList<AuthenticatedPlayerData> PlayerAuthentications { get; init; } = [];

        public bool UsePlayerAuthentication => PlayerAuthentications.Count > 0;

        public string ServerPlayerArchetypeKey { get; init; } = LevelHalcyonRunner.ServerPlayerArchetypeName;

        public string AiBotArchetypeKey { get; init; } = LevelHalcyonRunner.ServerAiPlayerArchetypeName;

        /// <summary>0 for a match that nobody keeps account of.</summary>
        public long AuthenticatedMatchId { get; init; }

        public int LevelIndex { get; init; }

        public int GamemodeIndex { get; init; }

        public BotSpawnRules BotRules { get; init; }

        /// <summary>In seconds, from the first client on.</summary>
        public float FillWithBotsTimer { get; init; }

        /// <summary>How many types of vehicles there are to wish for.</summary>
        public int VehicleTypeCount { get; init; } = int.MaxValue;

        /// <inheritdoc cref="MatchAgreement"/>
        public ReadOnlyMemory<byte> Agreement { get; init; }

        internal MultiplayerServerData ServerData => new()
        {
            matchId = AuthenticatedMatchId,
            levelIndex = LevelIndex,
            gamemodeIndex = GamemodeIndex,
        };
    }
}
