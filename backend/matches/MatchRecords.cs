using System.Collections.Concurrent;
using Microsoft.Data.Sqlite;
using Zell.Clankers.Accounts;
using Zell.Clankers.Backend.Players;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Backend.Storage;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Backend.Matches;

/// <summary>All matches there were: who played, and how they ended. Each is paid once.</summary>
internal sealed class MatchRecords(GameDatabase database)
{
    /// <summary>Matches whose results came, but couldn't be stored: their servers bring them again.</summary>
    private readonly ConcurrentDictionary<long, bool> owed = [];

    private static long Now => DateTimeOffset.UtcNow.ToUnixTimeSeconds();

    public Task<long> Create(MatchKind kind, IEnumerable<MatchTicket> players) => database.Change(open =>
    {
        var match = open.Value<long>("INSERT INTO matches (mode, version, created) VALUES (?1, ?2, ?3) RETURNING id", kind.Mode, kind.Version, Now);
        foreach (var ticket in players)
        {
            open.Run("INSERT INTO match_players (match, player, funnel) VALUES (?1, ?2, ?3)", match, ticket.Player, ticket.Funnel);
        }

        return match;
    });

    public Task NoteServer(long match, int process, long began) => database.Change(open =>
        open.Run("UPDATE matches SET process = ?2, process_began = ?3 WHERE id = ?1", match, process, began));

    public Task NoteAddress(long match, string address) => database.Change(open =>
        open.Run("UPDATE matches SET server = ?2 WHERE id = ?1", match, address));

    public Task End(long match, int? exitCode) => database.Change(open =>
        open.Run("UPDATE matches SET ended = ?2, exit_code = ?3 WHERE id = ?1 AND ended IS NULL", match, Now, exitCode));

    /// <summary>Those whose servers may still run, though this program was started after them.</summary>
    public List<(long Match, int Process, long Began)> Unended() => database.Read(open => open.Rows(
        "SELECT id, ifnull(process, 0), ifnull(process_began, 0) FROM matches WHERE ended IS NULL",
        row => (row.GetInt64(0), row.GetInt32(1), row.GetInt64(2))));

    /// <summary>Who played and how it went for them, for people.</summary>
    public string Describe(long match) => string.Join(", ", database.Read(open => open.Rows(
        """
        SELECT name || ' (' || player || ')' || ifnull(' ' || result, '')
        FROM match_players JOIN players ON players.id = player WHERE match = ?1 ORDER BY player
        """,
        row => row.GetString(0),
        match)));

    /// <exception cref="RpcException">The result isn't known, or not yet.</exception>
    public ClankersEndMatchResultsDto ResultOf(long match, long player)
    {
        var result = database.Read(open => open.Value<string>(
            """
            SELECT ifnull(result, '') FROM match_players JOIN matches ON matches.id = match
            WHERE match = ?1 AND player = ?2 AND results IS NOT NULL
            """,
            match, player)) ?? throw new RpcException(RpcException.InvalidParameters, "The result isn't known.");
        return new ClankersEndMatchResultsDto { IsW = result == "won", IsL = result == "lost", IsD = result == "draw" };
    }

    /// <summary>Whether the player didn't come to the last match that was started for him. Developers' matches tell nothing of their players.</summary>
    public bool StayedAway(long player) => database.Read(open => open.Value<bool>(
        """
        SELECT arrived IS NULL AND ifnull(participation, ?3) = ?3 FROM match_players JOIN matches ON matches.id = match
        WHERE player = ?1 AND mode = ?2 AND server IS NOT NULL ORDER BY match DESC LIMIT 1
        """,
        player, MatchKind.Six, (int)PlayerEnd.NeverJoined));

    public Task Arrive(long match, long player) => database.Change(open =>
    {
        RefuseStranger(open, match, player);
        open.Run("UPDATE match_players SET arrived = ?3 WHERE match = ?1 AND player = ?2 AND arrived IS NULL", match, player, Now);
    });

    public Task EnsurePlays(long match, long player) => Task.Run(() => database.Read(open =>
    {
        RefuseStranger(open, match, player);
        return true;
    }));

    /// <summary>Whether the players would lose what they have won if the server of the match ended now.</summary>
    public bool IsOwed(long match) => owed.ContainsKey(match);

    /// <summary>Takes the results of a match and pays for them. Those that come again change nothing.</summary>
    public async Task Finish(long match, IReadOnlyList<ClankersPostMatchResultsPlayerDto?> players)
    {
        owed[match] = true;
        await Pay(match, players);
        owed.TryRemove(match, out _);
    }

    private Task Pay(long match, IReadOnlyList<ClankersPostMatchResultsPlayerDto?> players) => database.Change(open =>
    {
        if (open.Run("UPDATE matches SET results = ?2 WHERE id = ?1 AND results IS NULL", match, Now) == 0)
        {
            return;
        }

        foreach (var player in players)
        {
            if (player is null || !IsFirstOf(open, match, player))
            {
                throw RpcException.Invalid("The results name somebody who didn't play, or somebody twice.");
            }

            if (player.EmpSt == (int)PlayerEnd.Finished && OutcomeOf(player) is not GamemodeResult.None and var result)
            {
                AccountTable.Change(open, player.Id, account => AccountRules.FinishMatch(account, result, DateTimeOffset.UtcNow));
            }
        }
    });

    private static bool IsFirstOf(SqliteConnection open, long match, ClankersPostMatchResultsPlayerDto player)
    {
        var result = OutcomeOf(player) switch
        {
            GamemodeResult.Win => "won",
            GamemodeResult.Draw => "draw",
            GamemodeResult.Lose => "lost",
            _ => null,
        };
        return open.Run(
            "UPDATE match_players SET team = ?3, result = ?4, participation = ?5 WHERE match = ?1 AND player = ?2 AND participation IS NULL",
            match, player.Id, player.Team is { Length: <= 10 } team ? team : null, result, player.EmpSt) == 1;
    }

    private static GamemodeResult OutcomeOf(ClankersPostMatchResultsPlayerDto player) => player switch
    {
        { IsW: true } => GamemodeResult.Win,
        { IsD: true } => GamemodeResult.Draw,
        { IsL: true } => GamemodeResult.Lose,
        _ => GamemodeResult.None,
    };

    private static void RefuseStranger(SqliteConnection open, long match, long player)
    {
        if (open.Value<long>("SELECT count(*) FROM match_players WHERE match = ?1 AND player = ?2", match, player) == 0)
        {
            throw RpcException.Invalid("This player isn't in the match.");
        }
    }
}
