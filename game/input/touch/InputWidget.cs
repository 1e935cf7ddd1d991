using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Input;

/// <summary>Something on the screen that a driving finger moves. Points are pixels of the screen, y up.</summary>
public abstract class InputWidget : Behaviour
{
    /// <summary>Where a finger touches the widget.</summary>
    public RectTransform widgetBoundsRect = null!;

    private InputWidgetContainer? parentContainer;

    /// <summary>Whether the widget is there at all: it comes and goes with its whole object.</summary>
    public new bool Enabled
    {
        get => Owner.IsActive;
        set => Owner.SetActive(value);
    }

    /// <summary>Whether only a finger that lands on the widget presses it. Else any finger in the container does.</summary>
    public abstract bool UseWidgetRectAsTouchFilter { get; }

    protected InputWidgetContainer Container => parentContainer ??= Owner.GetInParents<InputWidgetContainer>()
        ?? throw new InvalidOperationException($"'{Owner.Path}' is in no {nameof(InputWidgetContainer)}.");

    public abstract void OnPress(Vector2 screenPosition);

    public abstract void OnRelease(Vector2 screenPosition);

    /// <summary>The finger was taken away without being lifted.</summary>
    public abstract void OnCancel();

    public abstract void OnDrag(Vector2 screenPosition, Vector2 delta);

    public bool IsScreenPositionInsideBoundsRect(Vector2 screenPosition) =>
        InputWidgetContainer.IsScreenPositionInsideRect(screenPosition, widgetBoundsRect);

    /// <summary>The place nearest to a point where the widget lies within the container.</summary>
    public Vector2 ClampPositionInsideContainerRect(Vector2 screenPosition) =>
        Container.ClampPositionInsideContainerRect(this, screenPosition);

    protected override void OnEnable() => Container.RegisterWidget(this);

    protected override void OnDisable() => Container.UnRegisterWidget(this);
}
