using Orvane.Core;
using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>
/// Carries out the loads of all states, one at a time and in their order. It outlives all scenes: one that took the queue along
/// would leave states waiting for ever.
/// </summary>
public sealed class StateAssetLoader : Behaviour
{
    private static readonly SingleBehaviour<StateAssetLoader> Single = new();

    private readonly Queue<AssetRequest> pendingRequests = [];
    private AssetRequest? currentRequest;

    /// <summary>The loader of this program, made when it is first needed.</summary>
    public static StateAssetLoader Instance() => Single.GetOrCreate(nameof(StateAssetLoader));

    /// <summary>Adds a request; it starts now if nothing else is going on.</summary>
    public void EnqueueRequest(AssetRequest request)
    {
        pendingRequests.Enqueue(request);
        StartNext();
    }

    protected override void OnUpdate()
    {
        StartNext();
        if (currentRequest is { Status: AssetRequest.RequestStatus.Done or AssetRequest.RequestStatus.Failed })
        {
            currentRequest = null;
        }
    }

    private void StartNext()
    {
        if (currentRequest is null && pendingRequests.TryDequeue(out currentRequest))
        {
            currentRequest.DoRequest();
        }
    }
}
