using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>All levels of a vehicle in a row, and how far it has come.</summary>
public sealed class UpgradePathView : ViewBehaviour
{
    /// <summary>More levels than that stand too close together for large dots.</summary>
    private const int FewLevels = 6;

    public Image progressBar = null!;
    public RectTransform upgradePathLevelsContainer = null!;
    public SceneObject ownedLevel = null!;
    public SceneObject currentLevel = null!;
    public SceneObject notOwnedLevel = null!;

    /// <summary>Levels count from 1.</summary>
    public void SetProgress(int level, int totalLevels)
    {
        var steps = Math.Max(1, totalLevels - 1);
        progressBar.FillAmount = totalLevels > 1 ? (level - 1) / (float)steps : 1;
        for (var i = upgradePathLevelsContainer.ChildCount - 1; i >= 0; i--)
        {
            upgradePathLevelsContainer.GetChild(i).Owner.Destroy();
        }

        for (var i = 1; i <= totalLevels; i++)
        {
            var template = i < level ? ownedLevel : i == level ? currentLevel : notOwnedLevel;
            var dot = SceneObject.Instantiate(template, upgradePathLevelsContainer.Owner);
            dot.GetRequired<UpgradePathLevelView>().SetLevel(i);
            if (i == level && i == totalLevels)
            {
                dot.GetRequired<Disc>().ShowLevel(i, isLast: true);
            }

            var place = (RectTransform)dot.Transform;
            var at = new Vector2((i - 1) / (float)steps, 0.5f);
            (place.AnchorMin, place.AnchorMax, place.AnchoredPosition) = (at, at, Vector2.Zero);
            place.LocalScale = new Vector3(totalLevels > FewLevels ? 0.85f : 1);
        }
    }
}

public sealed class UpgradePathLevelView : ViewBehaviour
{
    public Label levelText = null!;

    public void SetLevel(int level) => levelText.Text = Texts.Number(level);
}
