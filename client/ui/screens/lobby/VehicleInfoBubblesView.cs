using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>What is said above the vehicles.</summary>
public sealed class VehicleInfoBubblesView : ViewBehaviour
{
    public List<VehicleInfoBubbleView> vehiclesBubbles = [];

    public void SetUnlocked(int slot, string name, int level, bool isLast) => vehiclesBubbles[slot].SetUnlocked(name, level, isLast);

    public void SetLocked(int slot) => vehiclesBubbles[slot].SetLocked();
}

public sealed class VehicleInfoBubbleView : ViewBehaviour
{
    public Label nameText = null!;
    public Disc levelText = null!;

    /// <summary>Stands in the bubble's place where there is no vehicle.</summary>
    public Graphic lockImage = null!;

    public void SetUnlocked(string name, int level, bool isLast)
    {
        nameText.Text = name;
        levelText.ShowLevel(level, isLast);
        nameText.Owner.SetActive(true);
        lockImage.Owner.SetActive(false);
    }

    public void SetLocked()
    {
        nameText.Owner.SetActive(false);
        lockImage.Owner.SetActive(true);
    }
}
