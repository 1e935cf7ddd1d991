using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>How good a vehicle is at something: segments to be counted.</summary>
public sealed class VehicleStatsModuleBar : Behaviour
{
    private readonly List<SceneObject> fillList = [];

    public RectTransform container = null!;
    public SceneObject fillPrefab = null!;

    public void Clear()
    {
        fillList.ForEach(segment => segment.Destroy());
        fillList.Clear();
    }

    /// <summary>Adds so many segments to those that are there.</summary>
    public void SetAmount(int amount)
    {
        for (var i = 0; i < amount; i++)
        {
            fillList.Add(SceneObject.Instantiate(fillPrefab, container.Owner));
        }
    }
}
