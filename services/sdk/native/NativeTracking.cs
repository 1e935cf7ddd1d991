using System.Collections.Concurrent;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;
using System.Text.Json.Nodes;

namespace Zell.Vantor.Native;

/// <summary>Sends events now and then, in batches. What can't be sent waits on the disk. Without a backend there is nobody to tell.</summary>
internal sealed class NativeTracking : IDisposable
{
    /// <summary>A backend that is away is asked less and less often, up to once a minute.</summary>
    private const int MostPauses = 12;

    private static readonly TimeSpan Pause = TimeSpan.FromSeconds(5);

    private readonly NativeJsonRpc rpc;
    private readonly NativeProvider coreUserId;
    private readonly NativeProvider installId;
    private readonly string serverUrl;
    private readonly EventFile? file;
    private readonly ConcurrentQueue<string> tracked = new();
    private readonly CancellationTokenSource end = new();
    private readonly Task sending = Task.CompletedTask;

    private NativeTracking(NativeJsonRpc rpc, NativeProvider coreUserId, NativeProvider installId, NativeFolders folders, string serverUrl)
    {
        (this.rpc, this.coreUserId, this.installId, this.serverUrl) = (rpc, coreUserId, installId, serverUrl);
        if (serverUrl.Length > 0)
        {
            file = new EventFile(folders.NonSynced);
            sending = Task.Run(SendNowAndThen);
        }
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static unsafe nint Instantiate(
        nint assert,
        nint cuidProvider,
        nint logger,
        nint signInSourceProvider,
        nint trackingIdProvider,
        nint time,
        nint timer,
        nint httpService,
        nint headers,
        nint jsonRpc,
        nint urlRewriter,
        nint path,
        nint fileIo,
        nint fileSystem,
        nint applicationId,
        nint serverUrl) => NativeInstance.Guard(() =>
    {
        var folders = NativeInstance.Of<NativeFolders>(path)!;
        var installId = NativeInstance.Of<NativeProvider>(trackingIdProvider)!;
        installId.Value = InstallId.FindIn(folders.NonSynced);
        return NativeInstance.Create(
            new NativeTracking(
                NativeInstance.Of<NativeJsonRpc>(jsonRpc)!,
                NativeInstance.Of<NativeProvider>(cuidProvider)!,
                installId,
                folders,
                NativeText.Read(serverUrl) ?? ""),
            (nint)(delegate* unmanaged[Cdecl]<nint, nint, void>)&TrackEvent);
    });

    /// <summary>Keeps what was not sent for the next start.</summary>
    public void Dispose()
    {
        end.Cancel();
        sending.Wait();
        file?.Add(Take());
        end.Dispose();
    }

    /// <summary>Completes an event with what only the SDK knows.</summary>
    internal static string? Complete(string line, string coreUserId, string installId)
    {
        try
        {
            if (JsonNode.Parse(line) is JsonObject happened && happened["params"] is JsonArray values)
            {
                var fill = happened["fill"] as JsonArray ?? [];
                for (var i = 0; i < Math.Min(values.Count, fill.Count); i++)
                {
                    values[i] = fill[i]?.GetValue<string>() switch
                    {
                        "coreUserId" => long.TryParse(coreUserId, out var number) ? number : 0,
                        "installId" => installId,
                        _ => values[i]?.DeepClone(),
                    };
                }

                happened.Remove("fill");
                return happened.ToJsonString();
            }
        }
        catch (Exception exception) when (exception is JsonException or InvalidOperationException or ArgumentException)
        {
            // Nobody could read it: a program of another version may have written the file, or a text ends with half a character.
        }

        return null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void TrackEvent(nint state, nint data)
    {
        var tracking = NativeInstance.From<NativeTracking>(state);
        if (tracking.file is not null && NativeText.Read(data) is { Length: > 0 } line)
        {
            tracking.tracked.Enqueue(line.ReplaceLineEndings(" "));
        }
    }

    private async Task SendNowAndThen()
    {
        for (var (pauses, left) = (1, 0); !end.IsCancellationRequested; left--)
        {
            file!.Add(Take());
            if (left <= 0)
            {
                pauses = await SendAll().ConfigureAwait(false) ? 1 : Math.Min(pauses + 1, MostPauses);
                left = pauses;
            }

            await Task.Delay(Pause, end.Token).ConfigureAwait(ConfigureAwaitOptions.SuppressThrowing);
        }
    }

    private async Task<bool> SendAll()
    {
        while (!end.IsCancellationRequested && file!.Next() is { } batch)
        {
            if (!await Send(batch).ConfigureAwait(false))
            {
                return false;
            }

            file.Remove(batch);
        }

        return true;
    }

    /// <returns>Whether they are dealt with: what the backend refuses once it always refuses, unless the fault was its own.</returns>
    private async Task<bool> Send(EventBatch batch)
    {
        var events = batch.Events.Select(line => Complete(line, coreUserId.Value, installId.Value)).Where(happened => happened is not null);
        var copy = JsonValue.Create(installId.Value).ToJsonString();
        var request = $$"""[{"Id":"{{batch.Id}}","InstallId":{{copy}},"Events":[{{string.Join(',', events)}}]}]""";
        var answer = await rpc.Call(serverUrl, "TrackingApi.send", request).WaitAsync(end.Token)
            .ContinueWith(call => call.IsCompletedSuccessfully ? call.Result : BackendAnswer.Failed, TaskScheduler.Default).ConfigureAwait(false);
        return answer.IsGood || answer.Error is { code: not BackendAnswer.InternalError };
    }

    /// <summary>What waits for the next start says whose it is, as nobody has logged in yet when it is sent.</summary>
    private List<string> Take()
    {
        var events = new List<string>();
        while (tracked.TryDequeue(out var line))
        {
            events.Add(coreUserId.Value.Length > 0 ? Complete(line, coreUserId.Value, installId.Value) ?? line : line);
        }

        return events;
    }
}
