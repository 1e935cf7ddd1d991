using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Security.Cryptography;
using System.Text.Json;
using Zell.Clankers.Accounts;
using JsonSerializer = Orvane.Core.JsonSerializer;

namespace Zell.Vantor.Native;

/// <summary>
/// Logs the player in with a key that this machine made up and keeps. Each backend has a key of its own, or the owner of one could log
/// in elsewhere as its players.
/// </summary>
internal sealed class NativeIdentity(
    NativeLogger? logger, NativeTaskQueue tasks, NativeJsonRpc rpc, NativeFolders folders, NativeIdentity.Providers providers, string serverUrl)
{
    private const string KeyFile = "identity.json";

    private static readonly TimeSpan Patience = TimeSpan.FromSeconds(4);

    /// <summary>Before each try.</summary>
    private static readonly TimeSpan[] Waits = [TimeSpan.Zero, TimeSpan.FromSeconds(1), TimeSpan.FromSeconds(2)];

    private readonly SemaphoreSlim renewing = new(1);

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static unsafe nint Instantiate(
        nint logger,
        nint assert,
        nint cuidProvider,
        nint sessionKeyProvider,
        nint trackingIdProvider,
        nint persistence,
        nint jsonRpc,
        nint time,
        nint timer,
        nint deviceInfo,
        nint signInSourceProvider,
        nint fileSystem,
        nint path,
        nint platformProvider,
        nint tracking,
        nint serverUrl,
        nint cloudstorage,
        nint applicationId,
        nint version) => NativeInstance.Guard(() =>
    {
        var rpc = NativeInstance.Of<NativeJsonRpc>(jsonRpc)!;
        var folders = NativeInstance.Of<NativeFolders>(path)!;
        var identity = new NativeIdentity(
            NativeInstance.Of<NativeLogger>(logger),
            rpc.Tasks,
            rpc,
            folders,
            new Providers(
                NativeInstance.Of<NativeProvider>(sessionKeyProvider)!,
                NativeInstance.Of<NativeProvider>(cuidProvider)!,
                NativeInstance.Of<NativeProvider>(signInSourceProvider)!,
                NativeInstance.Of<NativeProvider>(trackingIdProvider)!),
            NativeText.Read(serverUrl) ?? "");
        if (identity.HasBackend)
        {
            rpc.Renew = identity.Renew;
        }
        else
        {
            rpc.Local = new LocalAnswers(folders.Synced);
        }

        return NativeInstance.Create(identity, 0, 0, (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, nint, int>)&AutomaticLogin);
    });

    private bool HasBackend => serverUrl.Length > 0;

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe int AutomaticLogin(nint state, nint onSuccess, nint onError, nint userData)
    {
        var identity = NativeInstance.From<NativeIdentity>(state);
        if (identity.HasBackend)
        {
            _ = Task.Run(() => identity.LogIn(onSuccess, onError, userData));
        }
        else
        {
            identity.Succeed(new Login { CoreUserId = LocalAccount.CoreUserId }, onSuccess, userData);
        }

        return (int)Result.VANTOR_RESULT_OK;
    }

    private async Task LogIn(nint onSuccess, nint onError, nint userData)
    {
        foreach (var wait in Waits)
        {
            await Task.Delay(wait).ConfigureAwait(false);
            var (login, error) = await Ask().ConfigureAwait(false);
            if (login is not null)
            {
                Succeed(login, onSuccess, userData);
                return;
            }

            tasks.Add(() => ReportError(error, onError, userData));
        }
    }

    private async Task<(Login? Login, VantorIdentityError Error)> Ask()
    {
        try
        {
            var request = JsonSerializer.Serialize(new[] { new LoginRequest { DeviceKey = FindDeviceKey(), InstallId = providers.InstallId.Value } });
            var answer = await rpc.Call(serverUrl, "IdentityApi.login", request, Patience).ConfigureAwait(false);
            if (answer.IsGood && JsonSerializer.Deserialize<Login>(answer.Data!) is { CoreUserId: > 0, SessionKey.Length: > 0 } login)
            {
                return (login, default);
            }

            return (null, answer.Result switch
            {
                JsonRpcResult.VANTOR_JSON_RPC_RESULT_BACKOFF_ACTIVE => VantorIdentityError.VANTOR_IDENTITY_ERROR_BUSY,
                JsonRpcResult.VANTOR_JSON_RPC_RESULT_ERROR => VantorIdentityError.VANTOR_IDENTITY_ERROR_CONNECTIVITY_ERROR,
                _ => VantorIdentityError.VANTOR_IDENTITY_ERROR_EXTERNAL_ERROR,
            });
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException or JsonException)
        {
            logger?.Warning($"The login failed on this machine: {exception.Message}");
            return (null, VantorIdentityError.VANTOR_IDENTITY_ERROR_INTERNAL_ERROR);
        }
    }

    /// <summary>Gets a new key for the session, unless somebody else just did.</summary>
    /// <param name="endedKey">The key that the backend no longer takes.</param>
    private async Task<bool> Renew(string endedKey)
    {
        await renewing.WaitAsync().ConfigureAwait(false);
        try
        {
            if (providers.SessionKey.Value == endedKey)
            {
                providers.SessionKey.Value = (await Ask().ConfigureAwait(false)).Login?.SessionKey ?? endedKey;
            }

            return providers.SessionKey.Value != endedKey;
        }
        finally
        {
            renewing.Release();
        }
    }

    private void Succeed(Login login, nint onSuccess, nint userData)
    {
        providers.SessionKey.Value = login.SessionKey;
        providers.CoreUserId.Value = $"{login.CoreUserId}";
        providers.SignInSource.Value = HasBackend ? "1" : "0";
        tasks.Add(() => ReportSuccess(login, HasBackend ? 1 : 0, onSuccess, userData));
    }

    private static unsafe void ReportSuccess(Login login, int source, nint onSuccess, nint userData)
    {
        using var sessionKey = new NativeText(login.SessionKey);
        var record = new Modules.NativeLogin(login.CoreUserId, source, sessionKey.Address);
        ((delegate* unmanaged[Cdecl]<Modules.NativeLogin*, nint, void>)onSuccess)(&record, userData);
    }

    private static unsafe void ReportError(VantorIdentityError error, nint onError, nint userData) =>
        ((delegate* unmanaged[Cdecl]<int, nint, void>)onError)((int)error, userData);

    private string FindDeviceKey()
    {
        var keys = folders.NonSynced.ReadText(KeyFile) is { } text ? JsonSerializer.Deserialize<Dictionary<string, string>>(text) ?? [] : [];
        var address = serverUrl.TrimEnd('/');
        var key = keys.GetValueOrDefault(serverUrl) ?? keys.GetValueOrDefault(address) ?? keys.GetValueOrDefault($"{address}/");
        if (key is null)
        {
            if (keys.Count > 0)
            {
                logger?.Warning($"{address} is new here, and gives a new account. Those at these addresses are kept: {string.Join(", ", keys.Keys)}");
            }

            keys[serverUrl] = key = RandomNumberGenerator.GetHexString(64);
            folders.NonSynced.WritePrivate(KeyFile, JsonSerializer.Serialize(keys, format: true));
        }

        return key;
    }

    internal sealed record Providers(NativeProvider SessionKey, NativeProvider CoreUserId, NativeProvider SignInSource, NativeProvider InstallId)
    {
        public override string ToString() => nameof(Providers);
    }

    private sealed class LoginRequest
    {
        public string DeviceKey = "";
        public string InstallId = "";
    }

    private sealed class Login
    {
        public long CoreUserId;
        public string SessionKey = "";
    }
}
