using System.Text.Json;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matchmaking;

/// <summary>The match that a matchmaker gives to a server: whose it is, and who plays. It holds secrets.</summary>
public sealed class ServerFile
{
    private static readonly JsonSerializerOptions Layout = new(JsonSerializerDefaults.Web) { WriteIndented = true };

    /// <summary>0 if nobody keeps account of the match.</summary>
    public long MatchId { get; init; }

    /// <summary>Where the results go; may be none.</summary>
    public string ServerUrl { get; init; } = "";

    /// <summary>Signs what the server tells the backend.</summary>
    public string Secret { get; init; } = "";

    /// <summary>Empty if everybody may join.</summary>
    public List<Player> Players { get; init; } = [];

    /// <summary>Reads the file and takes it away, so that the secrets don't stay on the disk.</summary>
    /// <exception cref="ServerFileException">There is no such file, or it says something that can't be.</exception>
    public static ServerFile Take(string path)
    {
        try
        {
            var file = Parse(File.ReadAllText(path), path);
            File.Delete(path);
            return file;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            throw new ServerFileException(exception.Message);
        }
    }

    public byte[] ToBytes() => JsonSerializer.SerializeToUtf8Bytes(this, Layout);

    internal static ServerFile Parse(string text, string path)
    {
        ServerFile? file;
        try
        {
            file = JsonSerializer.Deserialize<ServerFile>(text, Layout);
        }
        catch (JsonException exception)
        {
            throw new ServerFileException($"'{path}' can't be read, see {exception.Path} in line {exception.LineNumber + 1}.");
        }

        var fault = file is null ? "is empty"
            : file.Players.Find(player => Hash128Utility.GuidToHash128(player.Token) == default) is { } nameless
                ? $"has no token for '{nameless.Name}'"
            : HasTwice(file.Players, player => Hash128Utility.GuidToHash128(player.Token)) is { } twin
                ? $"gives '{twin.Name}' the token of somebody else"
            : HasTwice(file.Players, player => player.CoreUserId) is { } double_
                ? $"lists the user {double_.CoreUserId} twice"
            : null;
        return fault is null ? file! : throw new ServerFileException($"'{path}' {fault}.");
    }

    private static Player? HasTwice<T>(List<Player> players, Func<Player, T> key) =>
        players.GroupBy(key).FirstOrDefault(group => group.Skip(1).Any())?.Last();

    public sealed class Player
    {
        public string Name { get; init; } = "";

        public string Token { get; init; } = "";

        public long CoreUserId { get; init; }

        public long FunnelId { get; init; }

        /// <summary>The levels of the vehicles that he has, by item type.</summary>
        public Dictionary<int, int> Vehicles { get; init; } = [];
    }
}

/// <summary>A server can't play the match that it was given. The message has no secrets.</summary>
public sealed class ServerFileException(string message) : Exception(message);
