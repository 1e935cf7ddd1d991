using System.Buffers;
using System.Net.Http.Headers;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text.Json;
using Zell.Engine.Web;
using HttpStatusCode = System.Net.HttpStatusCode;

namespace Zell.Vantor.Native;

/// <summary>Carries calls to the backend and the answers back. Without an address the program answers itself.</summary>
internal sealed class NativeJsonRpc(
    NativeLogger? logger, NativeTaskQueue tasks, WebClient web, NativeHeaders headers, SessionKey session, TimeSpan patience) : IDisposable
{
    private long lastId;

    /// <summary>For calls that anybody may make, and for those of the player: each has a share of its own at the backend.</summary>
    private readonly long[] silentUntil = new long[2];

    /// <summary>Answers where there is no backend.</summary>
    public LocalAnswers? Local { get; set; }

    /// <summary>Logs in anew, once the backend says that the session has ended.</summary>
    public Func<string, Task<bool>>? Renew { get; set; }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static unsafe nint Instantiate(
        nint logger, nint assert, nint taskQueue, nint timer, nint httpService, nint compress, nint headers, nint urlRewriter, JsonRpcConfig configuration) =>
        NativeInstance.Guard(() => NativeInstance.Create(
            new NativeJsonRpc(
                NativeInstance.Of<NativeLogger>(logger),
                NativeInstance.Of<NativeTaskQueue>(taskQueue)!,
                NativeInstance.Of<NativeWeb.Web>(httpService)!.Client,
                NativeInstance.Of<NativeHeaders>(headers)!,
                NativeInstance.Of<SessionKey>(urlRewriter)!,
                TimeSpan.FromMilliseconds(configuration.httpRequestTimeoutMilliseconds)),
            (nint)(delegate* unmanaged[Cdecl]<nint, nint, nint, nint, int, nint, nint, long>)&Invoke));

    public NativeTaskQueue Tasks => tasks;

    /// <summary>Sends a call that anybody may make.</summary>
    /// <param name="limit">How long the backend may take; by default as long as the program is configured to wait.</param>
    /// <inheritdoc cref="CallAsPlayer"/>
    public async Task<BackendAnswer> Call(string url, string method, string parameters, TimeSpan? limit = null) =>
        (await Send(url, method, parameters, "", limit ?? patience).ConfigureAwait(false)).Answer;

    /// <summary>Sends a call of the player who is logged in. It waits for the answer on any thread, and never throws.</summary>
    private async Task<BackendAnswer> CallAsPlayer(string url, string method, string parameters)
    {
        var key = session.Value;
        var (answer, hasSessionEnded) = await Send(url, method, parameters, key, patience).ConfigureAwait(false);
        return hasSessionEnded && Renew is not null && await Renew(key).ConfigureAwait(false)
            ? (await Send(url, method, parameters, session.Value, patience).ConfigureAwait(false)).Answer
            : answer;
    }

    private async Task<(BackendAnswer Answer, bool HasSessionEnded)> Send(string url, string method, string parameters, string key, TimeSpan limit)
    {
        var share = key.Length > 0 ? 1 : 0;
        if (Environment.TickCount64 < Interlocked.Read(ref silentUntil[share]))
        {
            return (BackendAnswer.BackOff, false);
        }

        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, url) { Content = new ByteArrayContent(Write(method, parameters)) };
            request.Content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
            headers.AddTo(request);
            request.Headers.Authorization = key.Length > 0 ? new AuthenticationHeaderValue("Bearer", key) : null;
            var answer = await web.Send(request, limit).ConfigureAwait(false);
            if (answer.Status is HttpStatusCode.TooManyRequests or HttpStatusCode.ServiceUnavailable)
            {
                Interlocked.Exchange(ref silentUntil[share], Environment.TickCount64 + (long)(answer.RetryAfter ?? TimeSpan.Zero).TotalMilliseconds);
                return (BackendAnswer.BackOff, false);
            }

            return (BackendAnswer.Read(answer.Body), answer.Status is HttpStatusCode.Unauthorized && key.Length > 0);
        }
        catch (Exception exception)
        {
            logger?.Warning($"{method} brought no answer: {exception.GetBaseException().Message}");
            return (BackendAnswer.Failed, false);
        }
    }

    public void Dispose() => Local?.Dispose();

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static unsafe long Invoke(nint state, nint url, nint method, nint parameters, int flags, nint callback, nint userData)
    {
        var rpc = NativeInstance.From<NativeJsonRpc>(state);
        var id = ++rpc.lastId;
        var (address, name, list) = (NativeText.Read(url) ?? "", NativeText.Read(method)!, NativeText.Read(parameters)!);
        if (address.Length > 0)
        {
            _ = rpc.Forward(address, name, list, Answer);
        }
        else if (rpc.Local is { } local)
        {
            local.Ask(name, list, Answer);
        }
        else
        {
            Answer(BackendAnswer.Failed);
        }

        return id;

        void Answer(BackendAnswer answer) => rpc.Tasks.Add(() => Report(id, answer, callback, userData));
    }

    private static unsafe void Report(long id, BackendAnswer answer, nint callback, nint userData)
    {
        using var data = new NativeText(answer.Data);
        using var message = new NativeText(answer.Error?.message);
        using var errorData = new NativeText(answer.Error?.data);
        var error = new Modules.NativeError(answer.Error?.code ?? 0, message.Address, errorData.Address);
        var response = new Modules.NativeResponse(id, (int)answer.Result, data.Address, answer.Error is null ? 0 : (nint)(&error));
        ((delegate* unmanaged[Cdecl]<Modules.NativeResponse*, nint, void>)callback)(&response, userData);
    }

    private Task Forward(string url, string method, string parameters, Action<BackendAnswer> answer) =>
        Task.Run(async () => answer(await CallAsPlayer(url, method, parameters).ConfigureAwait(false)));

    private byte[] Write(string method, string parameters)
    {
        var body = new ArrayBufferWriter<byte>();
        using (var writer = new Utf8JsonWriter(body))
        {
            writer.WriteStartObject();
            writer.WriteString("jsonrpc", "2.0");
            writer.WriteNumber("id", Interlocked.Increment(ref lastId));
            writer.WriteString("method", method);
            writer.WritePropertyName("params");
            writer.WriteRawValue(parameters);
            writer.WriteEndObject();
        }

        return body.WrittenSpan.ToArray();
    }
}
