using System.Numerics;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Input;

/// <summary>A button that counts as held until the finger is lifted, also when it slides off.</summary>
public sealed class ButtonWidget : InputWidget
{
    public Graphic? idleButtonImage;
    public Graphic? pressedButtonImage;

    public bool IsPressed { get; private set; }

    public override bool UseWidgetRectAsTouchFilter => true;

    public override void OnPress(Vector2 screenPosition) => SetPressed(true);

    public override void OnRelease(Vector2 screenPosition) => SetPressed(false);

    public override void OnCancel() => SetPressed(false);

    public override void OnDrag(Vector2 screenPosition, Vector2 delta)
    {
    }

    protected override void OnStart() => SetPressed(false);

    private void SetPressed(bool isPressed)
    {
        IsPressed = isPressed;
        pressedButtonImage?.Owner.SetActive(isPressed);
        idleButtonImage?.Owner.SetActive(!isPressed);
    }
}
