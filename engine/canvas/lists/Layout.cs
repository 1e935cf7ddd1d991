using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>Gives the rectangles that hang directly below it their places, and itself the size that they take. Hidden ones take none.</summary>
[UpdateOrder(100)]
public abstract class Layout : Behaviour
{
    /// <summary>Between two neighbours.</summary>
    public float Gap { get; set; } = 16;

    /// <summary>Around all of them.</summary>
    public float Margin { get; set; }

    public RectTransform Rect => (RectTransform)Transform;

    /// <summary>Done in each frame; call it to know the places at once.</summary>
    public abstract void Arrange();

    protected override void OnEnable() => Arrange();

    protected override void OnLateUpdate() => Arrange();

    /// <summary>The next visible rectangle from that place in the list on, or null.</summary>
    protected RectTransform? Next(ref int index)
    {
        while (index < Transform.ChildCount)
        {
            if (Transform.GetChild(index++) is RectTransform { Owner: { IsActive: true, IsAlive: true } } rect)
            {
                return rect;
            }
        }

        return null;
    }
}
