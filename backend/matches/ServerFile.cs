using System.Text.Json;
using Zell.Clankers.Backend.Storage;

namespace Zell.Clankers.Backend.Matches;

/// <summary>What the server of a match is told: whom it may let in, with which vehicles, and how it reports.</summary>
internal sealed record ServerFile(string ServerName, long MatchId, string ServerUrl, string Secret, IReadOnlyList<ServerFile.Player> Players)
{
    private static readonly JsonSerializerOptions Layout = new(JsonSerializerDefaults.Web) { WriteIndented = true };

    /// <summary>Writes it for this user alone. The server deletes it once it is read.</summary>
    public void Write(string path) => DataFolders.WriteSecret(path, JsonSerializer.SerializeToUtf8Bytes(this, Layout));

    /// <param name="Vehicles">The levels that the player owns, by item type.</param>
    internal sealed record Player(string Name, string Token, long CoreUserId, long FunnelId, IReadOnlyDictionary<string, int> Vehicles);
}
