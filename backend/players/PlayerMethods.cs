using Zell.Clankers.Accounts;
using Zell.Clankers.Backend.Rpc;

namespace Zell.Clankers.Backend.Players;

/// <summary>What players may ask about themselves.</summary>
internal static class PlayerMethods
{
    private static readonly string[] OfAccounts =
    [
        "ClankersPlayerAccountApi.getPlayer",
        "ClankersPlayerAccountApi.setName",
        "ClankersInventoryApi.getInventory",
        "ClankersConfigApi.get",
        "ClankersProductApi.getProducts",
        "ClankersProductApi.purchase",
        "ApplicationSettingsApi.getSettings",
        "ApplicationSettingsApi.getSettingsWithPrefix",
    ];

    public static void AddPlayerMethods(this RpcMethods methods, Sessions sessions, AccountTable accounts, RemoteSettings settings)
    {
        methods.Open<LoginRequest>(Sessions.LoginMethod, async (caller, request) => await sessions.Login(caller, request));
        var calls = new AccountCalls(accounts, TimeProvider.System, settings.All);
        foreach (var method in OfAccounts)
        {
            methods.ForPlayers(method, (player, parameters) => calls.Answer(player, method, parameters));
        }
    }
}
