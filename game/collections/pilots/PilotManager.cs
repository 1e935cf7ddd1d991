using Zell.Engine.Content;
using Zell.Engine.Scenes;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Collections;

public enum PilotId
{
    None = 0,
    Eddie = 1,
}

/// <summary>Somebody who drives.</summary>
public sealed class PilotDefinition : DataAsset
{
    public string pilotName = "";

    /// <summary>What sits in the vehicle during a match.</summary>
    public HcAddressableReference<SceneObject> prefab;

    public PilotId pilotId;

    /// <summary>What stands beside the vehicles in menus.</summary>
    public HcAddressableReference<SceneObject> metaPrefab;
}

public sealed class PilotManagerSettings : DataAsset
{
    public List<PilotDefinition> pilotsList = [];
}

/// <summary>Knows the pilots, and which of them drives next.</summary>
public sealed class PilotManager(PilotManagerSettings settings) : IContentListProvider, IDisposable
{
    /// <summary>The name of the pilot in the next match.</summary>
    public string SelectedPilot { get; set; } = "";

    public IReadOnlyList<string> GetContentNamesList() => GetPilotNameList();

    public IReadOnlyList<string> GetPilotNameList() => [.. settings.pilotsList.Select(pilot => pilot.pilotName)];

    public PilotDefinition? GetPilotDefinition(string pilotName) => settings.pilotsList.Find(pilot => pilot.pilotName == pilotName);

    public void Dispose()
    {
    }
}
