using Zell.Engine;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bots;

/// <summary>Lets bots play in a session. It comes before them.</summary>
/// <param name="loadRequest">The scene with the level's <see cref="Bots.GameManagers"/>.</param>
public sealed class AISessionState(HcAddressableLoadRequest loadRequest) : IHcSessionState
{
    private readonly Borrowed borrowed = new();
    private HcAddressableAssetHandle<Scene>? loadHandle;
    private Action<AISessionState>? resourcesLoadedCallback;

    /// <summary>Holds the bots' scene objects.</summary>
    public Scene AiContainerScene { get; private set; } = null!;

    /// <summary>There when the scene has been loaded.</summary>
    public GameManagers? GameManagers { get; private set; }

    public TraitsSystem? TraitsSystem { get; private set; }

    /// <summary>Bots play differently in each match, unless they are given a seed.</summary>
    public uint Seed { get; set; } = (uint)Random.Shared.Next(1, 100_000);

    /// <summary>Takes the place of the profile with which bots play matches.</summary>
    public AgentProfile? OwnProfile { get; set; }

    public AgentProfile Profile => OwnProfile ?? GameManagers!.Coordinator.agentProfiles.mediumProfile;

    public void InitState(IHcSession session)
    {
        AiContainerScene = Runtime.Current.Scenes.Create($"{session.SessionName}[{session.SessionIndex}][AI]");
        loadHandle = session.AssetManager.LoadAddressableAsset<Scene>(loadRequest, loaded =>
        {
            GameManagers = loaded.Asset!.Roots.Select(root => root.GetInChildren<GameManagers>()).First(found => found is not null);
            resourcesLoadedCallback?.Invoke(this);
            resourcesLoadedCallback = null;
        });
        session.QueueWorldModifier((_, context) => TraitsSystem = borrowed.System<TraitsSystem>(context));
    }

    public void DestroyState(IHcSession session)
    {
        TraitsSystem = null;
        borrowed.Return(session);
        session.AssetManager.ReleaseAsset(loadHandle!);
        Runtime.Current.Scenes.Unload(AiContainerScene);
    }

    /// <summary>Calls back when everything is there: at once if it is.</summary>
    public void OnStateReadyCallback(Action<AISessionState> callback)
    {
        if (GameManagers is null)
        {
            resourcesLoadedCallback += callback;
        }
        else
        {
            callback(this);
        }
    }
}
