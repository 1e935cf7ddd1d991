using Zell.Engine;
using Zell.Engine.Content;

namespace Orvane.Flow;

/// <summary>Points to a graph by its key or GUID.</summary>
public sealed class AssetReferenceStateDescription(string assetGuid) : ContentReference<StateDescription>(assetGuid);

/// <summary>Leads to a graph: to the graph itself, or to a place from where it is loaded when it is needed.</summary>
[Authored]
public sealed class StateDescriptionReference
{
    private LoadOperation<StateDescription>? loading;

    public StateDescriptionReference()
    {
    }

    public StateDescriptionReference(StateDescription stateDescription) => StateDescription = stateDescription;

    public StateDescriptionReference(AssetReferenceStateDescription address)
    {
        Addressable = true;
        StateDescriptionAddress = address;
    }

    /// <summary>Whether the graph is loaded from its address.</summary>
    public bool Addressable { get; set; }

    public StateDescription? StateDescription { get; set; }

    public AssetReferenceStateDescription? StateDescriptionAddress { get; set; }

    public StateDescription? LoadedStateDescription { get; private set; }

    public bool IsValid() => Addressable ? StateDescriptionAddress is { IsValid: true } : StateDescription is not null;

    /// <summary>Loads the graph, also again after a load that failed; one that is there already is done at once.</summary>
    public LoadOperation<StateDescription> Load()
    {
        if (!Addressable)
        {
            LoadedStateDescription = StateDescription;
            return StateDescription is null ? LoadOperation<StateDescription>.None : LoadOperation<StateDescription>.Done(StateDescription);
        }

        if (loading is not { IsValid: true, Status: not LoadStatus.Failed })
        {
            loading = Runtime.Current.Content.Load<StateDescription>(StateDescriptionAddress!);
            loading.Completed += operation => LoadedStateDescription = operation.Result;
        }

        return loading;
    }

    public void Release()
    {
        if (loading is not null)
        {
            LoadedStateDescription = null;
            loading.Release();
            loading = null;
        }
    }
}
