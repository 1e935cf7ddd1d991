using Zell.Clankers.Backend.Rpc;

namespace Zell.Clankers.Backend.Players;

/// <summary>What players may ask about themselves.</summary>
internal static class PlayerMethods
{
    public static void AddTo(RpcMethods methods, IServiceProvider services)
    {
        var sessions = services.GetRequiredService<Sessions>();
        var settings = services.GetRequiredService<RemoteSettings>();
        methods.Open<LoginRequest>("IdentityApi.login", async (caller, request) => await sessions.Login(caller, request));
        methods.ForPlayers("ApplicationSettingsApi.getSettings", _ => settings.All());
        methods.ForPlayers<string>("ApplicationSettingsApi.getSettingsWithPrefix", (_, prefix) => Task.FromResult<object?>(settings.All(prefix)));
    }
}
