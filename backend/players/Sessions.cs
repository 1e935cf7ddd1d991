using System.Text.Json;
using Zell.Clankers.Accounts;
using Zell.Clankers.Backend.Limits;
using Zell.Clankers.Backend.Rpc;
using Zell.Clankers.Backend.Storage;

namespace Zell.Clankers.Backend.Players;

/// <summary>Logs players in by the key that their machine keeps, and knows them again by the key of the session.</summary>
internal sealed class Sessions(GameDatabase database, RequestLimits limits)
{
    public const string LoginMethod = "IdentityApi.login";

    /// <summary>Far more than a login has.</summary>
    private const int MostBytesOfLogin = 2000;

    // One machine may run the game twice, or lose its connection and log in anew.
    private const int MostOfOnePlayer = 5;
    private const int DaysOfOne = 30;

    /// <summary>An unknown device gets a new account.</summary>
    public async Task<LoginResponse> Login(Caller caller, LoginRequest request)
    {
        if (request.DeviceKey is not { Length: >= 32 and <= 256 } key)
        {
            throw RpcException.Invalid("A device key has 32 to 256 characters.");
        }

        var device = Secrets.Hash(key);
        if (database.Read(open => open.Value<long>("SELECT id FROM players WHERE device = ?1", device)) == 0)
        {
            limits.CountNewAccount(caller.Request);
        }

        var session = Secrets.New();
        var now = DateTimeOffset.UtcNow.ToUnixTimeSeconds();
        var player = await database.Change(open =>
        {
            var isNew = open.Run("INSERT OR IGNORE INTO players (device, created) VALUES (?1, ?2)", device, now) > 0;
            var player = open.Value<long>("SELECT id FROM players WHERE device = ?1", device);
            if (isNew)
            {
                AccountTable.Write(open, AccountRules.Create(player, DateTimeOffset.UtcNow));
            }

            // The new one comes last: by the clock it need not be the newest.
            open.Run(
                "DELETE FROM sessions WHERE key IN (SELECT key FROM sessions WHERE player = ?1 ORDER BY created DESC LIMIT -1 OFFSET ?2)",
                player, MostOfOnePlayer - 1);
            open.Run("INSERT INTO sessions (key, player, created) VALUES (?1, ?2, ?3)", Secrets.Hash(session), player, now);
            return player;
        });
        return new LoginResponse { CoreUserId = player, SessionKey = session };
    }

    public Task ForgetEnded() => database.Change(open =>
        open.Run("DELETE FROM sessions WHERE created < ?1", DateTimeOffset.UtcNow.AddDays(-DaysOfOne).ToUnixTimeSeconds()));

    /// <summary>The player whose session the request carries.</summary>
    /// <exception cref="RpcException">It carries none that holds.</exception>
    public long PlayerOf(HttpContext context) => FindPlayer(context) is not 0 and var player
        ? player
        : throw new RpcException(RpcException.NotLoggedIn, "This session has ended, or there never was one.");

    /// <summary>Whose request it is: by the key of the session, or, at a login, by the key of the machine.</summary>
    /// <returns>0 for nobody's.</returns>
    public async Task<long> Recognize(HttpContext context) => FindPlayer(context) is not 0 and var player ? player : await FindDevice(context);

    /// <returns>0 for nobody.</returns>
    private long FindPlayer(HttpContext context)
    {
        const string scheme = "Bearer ";
        var header = context.Request.Headers.Authorization.ToString();
        if (!header.StartsWith(scheme, StringComparison.OrdinalIgnoreCase) || header.Length >= 300)
        {
            return 0;
        }

        var key = Secrets.Hash(header[scheme.Length..].Trim());
        var oldest = DateTimeOffset.UtcNow.AddDays(-DaysOfOne).ToUnixTimeSeconds();
        return database.Read(open => open.Value<long>("SELECT player FROM sessions WHERE key = ?1 AND created > ?2", key, oldest));
    }

    /// <summary>Looks into a login and leaves it to be read again.</summary>
    private async Task<long> FindDevice(HttpContext context)
    {
        if (context.Request.ContentLength is not (> 0 and < MostBytesOfLogin))
        {
            return 0;
        }

        context.Request.EnableBuffering();
        try
        {
            var call = await JsonSerializer.DeserializeAsync<LoginCall>(context.Request.Body, RpcMethods.Json, context.RequestAborted);
            return call is { method: LoginMethod, @params: [{ DeviceKey: { } key }] }
                ? database.Read(open => open.Value<long>("SELECT id FROM players WHERE device = ?1", Secrets.Hash(key)))
                : 0;
        }
        catch (JsonException)
        {
            return 0;
        }
        finally
        {
            context.Request.Body.Position = 0;
        }
    }
}

internal sealed class LoginCall
{
    public string? method;
    public LoginRequest?[]? @params;
}

internal sealed class LoginRequest
{
    public string? DeviceKey;
    public string? InstallId;
}

internal sealed class LoginResponse
{
    public long CoreUserId;
    public string SessionKey = "";
}
