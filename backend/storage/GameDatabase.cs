namespace Zell.Clankers.Backend.Storage;

/// <summary>What must never be lost: players, their sessions, matches and results.</summary>
internal sealed class GameDatabase(DataFolders folders) : Database(folders.File("game.db"), Tables)
{
    private const string Tables = """
        CREATE TABLE IF NOT EXISTS players (
            id INTEGER PRIMARY KEY AUTOINCREMENT,
            device BLOB NOT NULL UNIQUE,    -- hash of the key that the player's machine keeps
            created INTEGER NOT NULL);      -- all times: seconds since 1970
        -- Ids are long, since the game takes a name that contains the id for none.
        INSERT INTO sqlite_sequence (name, seq) SELECT 'players', 100000000 WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'players');

        CREATE TABLE IF NOT EXISTS sessions (
            key BLOB PRIMARY KEY,           -- hash of the session key
            player INTEGER NOT NULL REFERENCES players,
            created INTEGER NOT NULL) WITHOUT ROWID;
        CREATE INDEX IF NOT EXISTS sessions_of_player ON sessions (player, created);
        """;
}
