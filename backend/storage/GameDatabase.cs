/*
 * Gives the base class Database the path of game.db in the data folders and the SQL that creates
 * its tables. Vehicles, sessions and match_players refer to players by id, and match_players ties
 * a player to a row of matches. The statements can run again on a file that already has the
 * tables, where they change nothing. For the same reason a column added to this text does not
 * reach a table that exists.
 */
namespace Zell.Clankers.Backend.Storage;

/// <summary>What must never be lost: players and what they own, their sessions, matches and results.</summary>
internal sealed class GameDatabase(DataFolders folders) : Database(folders.File("game.db"), Tables)
{
    /// <summary>
    /// The INSERT must follow players, since SQLite makes sqlite_sequence along with the first
    /// AUTOINCREMENT table. It sets the last id used to 100000000, so the first player gets
    /// 100000001, and NOT EXISTS keeps a later run from adding a second row. The primary key of
    /// match_players leads from a match to its players, the index matches_of_player from a player
    /// to the matches.
    /// </summary>
    private const string Tables = """
        -- All times are seconds since 1970.
        CREATE TABLE IF NOT EXISTS players (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            device BLOB NOT NULL UNIQUE,    -- hash of the key that the player's machine keeps
            created INTEGER NOT NULL,
            name TEXT NOT NULL DEFAULT '',
            experience INTEGER NOT NULL DEFAULT 0,
            coins INTEGER NOT NULL DEFAULT 0,
            toy_boxes INTEGER NOT NULL DEFAULT 0,
            cogbits INTEGER NOT NULL DEFAULT 0,
            cogbits_in_bag INTEGER NOT NULL DEFAULT 0,
            bag_refills_at INTEGER NOT NULL DEFAULT 0);
        -- Ids are long, since the game takes a name that contains the id for none.
        INSERT INTO sqlite_sequence (name, seq) SELECT 'players', 100000000 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'players');

        CREATE TABLE IF NOT EXISTS vehicles (
            player INTEGER NOT NULL REFERENCES players,
            item_type INTEGER NOT NULL,
            level INTEGER NOT NULL,
            parts INTEGER NOT NULL,
            PRIMARY KEY (player, item_type)) WITHOUT ROWID;

        CREATE TABLE IF NOT EXISTS sessions (
            key BLOB PRIMARY KEY,           -- hash of the session key
            player INTEGER NOT NULL REFERENCES players,
            created INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX IF NOT EXISTS sessions_of_player ON sessions (player, created);

        CREATE TABLE IF NOT EXISTS matches (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            mode INTEGER NOT NULL,
            version TEXT NOT NULL,
            created INTEGER NOT NULL,
            process INTEGER,                -- its server, and when that began, in milliseconds
            process_began INTEGER,
            server TEXT,                    -- where it listens
            results INTEGER,                -- when they came
            ended INTEGER,
            exit_code INTEGER);

        CREATE TABLE IF NOT EXISTS match_players (
            match INTEGER NOT NULL REFERENCES matches,
            player INTEGER NOT NULL REFERENCES players,
            funnel INTEGER NOT NULL,
            arrived INTEGER,
            team TEXT,
            result TEXT,                    -- won, draw or lost
            participation INTEGER,          -- 0: never came; 1: left before the end; 2: played to the end
            PRIMARY KEY (match, player)) WITHOUT ROWID;
        CREATE INDEX IF NOT EXISTS matches_of_player ON match_players (player, match);
        """;
}
