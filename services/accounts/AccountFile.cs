using System.Text.Json;
using Zell.Engine.Diagnostics;
using Zell.Engine.Storage;

namespace Zell.Clankers.Accounts;

/// <summary>The one account of a game without a backend, in a file of the data folder.</summary>
public sealed class AccountFile(DataFolder folder, string name, TimeProvider clock) : IAccountStore
{
    private static readonly JsonSerializerOptions Layout = new() { WriteIndented = true, IgnoreReadOnlyProperties = true, RespectNullableAnnotations = true };

    private readonly Lock changing = new();
    private byte[]? unsaved;

    public Account Read(long coreUserId)
    {
        lock (changing)
        {
            return Parse(unsaved ?? folder.ReadBytes(name)) ?? AccountRules.Create(coreUserId, clock.GetUtcNow());
        }
    }

    /// <summary>Whoever has a full disk plays on; with the next change, and at the end, it is tried again.</summary>
    public Account Change(long coreUserId, Action<Account> change)
    {
        lock (changing)
        {
            var account = Read(coreUserId);
            change(account);
            Save(JsonSerializer.SerializeToUtf8Bytes(account, Layout));
            return account;
        }
    }

    /// <summary>The last chance: there may be room by now.</summary>
    public void SaveWhatIsLeft()
    {
        lock (changing)
        {
            if (unsaved is not null)
            {
                Save(unsaved);
            }
        }
    }

    private void Save(byte[] bytes)
    {
        try
        {
            folder.Write(name, bytes);
            unsaved = null;
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            unsaved = bytes;
            EngineLog.Warning($"The account can't be saved: {exception.Message}");
        }
    }

    private Account? Parse(byte[]? bytes)
    {
        try
        {
            var account = bytes is null ? null : JsonSerializer.Deserialize<Account>(bytes, Layout);
            return account?.Vehicles.ContainsValue(null!) is true ? throw new JsonException("A vehicle is missing.") : account;
        }
        catch (JsonException exception)
        {
            // Somebody edited it; what is left may still be mended by hand.
            EngineLog.Error($"The account in {folder.PathOf(name)} can't be read and starts anew; the old one stands beside it.", exception);
            folder.SetAside(name);
            return null;
        }
    }
}
