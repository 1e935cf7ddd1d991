using Orvane.Injection;
using Zell.Clankers.Collections;
using Zell.Clankers.Start;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Lists all content of a kind, to choose one.</summary>
public abstract class GenericContentListView<T> : Behaviour
    where T : class, IContentListProvider
{
    public SceneObject togglePrefab = null!;
    public Transform contentContainer = null!;
    public ToggleGroup toggleGroup = null!;

    private T contentListProvider = null!;

    /// <summary>Another entry was chosen: its place and its name.</summary>
    public event Action<int, string>? OnSelectionChanged;

    [Inject]
    public void DoInject(T contentListProvider) => this.contentListProvider = contentListProvider;

    /// <summary>Whoever subscribed before hears at once that the first entry is chosen.</summary>
    public void PopulateToggleList()
    {
        for (var i = contentContainer.ChildCount - 1; i >= 0; i--)
        {
            contentContainer.GetChild(i).Owner.Destroy();
        }

        var names = contentListProvider.GetContentNamesList();
        for (var i = 0; i < names.Count; i++)
        {
            var (index, name) = (i, names[i]);
            var element = SceneObject.Instantiate(togglePrefab, contentContainer.Owner).GetRequired<ToggleElement>();
            element.Init(name, toggleGroup, isOn => Tell(isOn, index, name), initialValue: i == 0);
        }
    }

    protected override void OnAwake() => this.Inject(ContextId.Main);

    private void Tell(bool isOn, int index, string name)
    {
        if (isOn)
        {
            OnSelectionChanged?.Invoke(index, name);
        }
    }
}

public sealed class VehicleListView : GenericContentListView<VehicleManager>;

public sealed class LevelListView : GenericContentListView<LevelManager>;

public sealed class PilotListView : GenericContentListView<PilotManager>;

public sealed class GamemodeListView : GenericContentListView<GamemodeManager>;
