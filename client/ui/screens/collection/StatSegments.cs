using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Puts what hangs below its object side by side, each as wide as one of so many places.</summary>
[UpdateOrder(100)]
public sealed class StatSegments : Behaviour
{
    private const float Gap = 5;

    public int places = 5;

    private int arranged = -1;
    private float width;

    protected override void OnLateUpdate()
    {
        var area = (RectTransform)Transform;
        if (arranged == area.ChildCount && width == area.Size.X)
        {
            return;
        }

        (arranged, width) = (area.ChildCount, area.Size.X);
        var one = (width - ((places - 1) * Gap)) / places;
        for (var i = 0; i < area.ChildCount; i++)
        {
            var segment = (RectTransform)area.GetChild(i);
            segment.PlaceAt(new Vector2(0, 0.5f), new Vector2(i * (one + Gap), 0), new Vector2(one, area.Size.Y));
        }
    }
}
