using System.Text.Json;
using Zell.Clankers.Services;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Zell.Clankers.Accounts;

/// <summary>Answers what clients ask about their account. The game does so itself where there is no backend.</summary>
/// <param name="settings">The application settings of the moment.</param>
public sealed class AccountCalls(IAccountStore store, TimeProvider clock, Func<IReadOnlyList<ApplicationSettingDto>> settings)
{
    /// <summary>The settings with which nothing keeps players from playing.</summary>
    public static IReadOnlyList<ApplicationSettingDto> OpenForAll { get; } =
    [
        new() { Name = ApplicationSettings.UnderMaintenance, Value = "false" },
        new() { Name = ApplicationSettings.MarketingTestKillSwitch, Value = "false" },
    ];

    /// <summary>Carries out a call.</summary>
    /// <param name="parameters">The JSON text of their list.</param>
    /// <returns>The JSON text of the result.</returns>
    /// <exception cref="AccountException">The call is wrong, or the rules refuse it.</exception>
    public string Answer(long coreUserId, string method, string parameters) => JsonSerializer.Serialize(method switch
    {
        "ClankersPlayerAccountApi.getPlayer" => AccountRecords.PlayerOf(store.Read(coreUserId)),
        "ClankersPlayerAccountApi.setName" => SetName(coreUserId, First<string>(parameters)),
        "ClankersInventoryApi.getInventory" => AccountRecords.InventoryOf(Fresh(coreUserId), clock.GetUtcNow()),
        "ClankersConfigApi.get" => AccountRecords.Config,
        "ClankersProductApi.getProducts" => Shop.Offer(Fresh(coreUserId), (ClankersPlacements)First<int>(parameters)),
        "ClankersProductApi.purchase" => Purchase(coreUserId, First<ClankersProductDataDto>(parameters)),
        "ApplicationSettingsApi.getSettings" => settings(),
        "ApplicationSettingsApi.getSettingsWithPrefix" => WithPrefix(First<string>(parameters)),
        _ => throw new AccountException(AccountException.UnknownMethod, "There is no such method."),
    });

    private static T? First<T>(string parameters)
    {
        try
        {
            using var list = JsonDocument.Parse(parameters);
            return list.RootElement is { ValueKind: JsonValueKind.Array } array && array.GetArrayLength() == 1
                ? JsonSerializer.Deserialize<T>(array[0].GetRawText())
                : throw new AccountException(AccountException.InvalidParameters, "One parameter is expected.");
        }
        catch (JsonException)
        {
            throw new AccountException(AccountException.InvalidParameters, "The parameter can't be read.");
        }
    }

    private Account Fresh(long coreUserId)
    {
        var account = store.Read(coreUserId);
        AccountRules.Refresh(account, clock.GetUtcNow());
        return account;
    }

    private ClankersPlayerDto SetName(long coreUserId, string? name) =>
        AccountRecords.PlayerOf(store.Change(coreUserId, account => AccountRules.SetName(account, name)));

    private Dictionary<string, string> Purchase(long coreUserId, ClankersProductDataDto? order)
    {
        store.Change(coreUserId, account =>
        {
            AccountRules.Refresh(account, clock.GetUtcNow());
            Shop.Sell(account, order, Random.Shared);
        });
        return [];
    }

    private List<ApplicationSettingDto> WithPrefix(string? prefix) =>
        [.. settings().Where(setting => setting.Name!.StartsWith(prefix ?? "", StringComparison.Ordinal))];
}
