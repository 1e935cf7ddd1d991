using System.Runtime.CompilerServices;
using Zell.Engine;

namespace Zell.Clankers.Services;

/// <summary>Makes the APIs of a match server, all over one client.</summary>
public static class JsonRpcApiFactory
{
    // A test may run several servers in one process, each with its engine.
    private static readonly ConditionalWeakTable<Runtime, IEngineJsonRpcClient> Clients = [];

    public static bool IsInitialized => Clients.TryGetValue(Runtime.Current, out _);

    /// <param name="serverUrl">The address that takes the calls.</param>
    /// <param name="secret">Signs them; without one they go out unsigned.</param>
    public static void Init(string serverUrl, string? secret)
    {
        IRequestSigner signer = string.IsNullOrEmpty(secret) ? new VoidRequestSigner() : new HmacSha256RequestSigner(secret);
        var requester = new AsyncStepRoutineHttpRequester(new StepRoutineRunner());
        Clients.AddOrUpdate(Runtime.Current, new EngineJsonRpcClient(serverUrl, new HttpClientWithSignature(signer, requester)));
    }

    /// <summary>An API whose constructor takes the client.</summary>
    public static T Create<T>()
        where T : class, IJsonRpcApi => Clients.TryGetValue(Runtime.Current, out var client)
        ? (T)Activator.CreateInstance(typeof(T), client)!
        : throw new InvalidOperationException("Api Factory has not been initialized. Call Init first.");
}
