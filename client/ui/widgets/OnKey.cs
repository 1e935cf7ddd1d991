using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Lies on the face of the key that it hangs below, and goes down with it.</summary>
[UpdateOrder(10)]
public sealed class OnKey : Behaviour
{
    private const float Raised = 3;

    private Control? key;

    protected override void OnStart() => key = Owner.Parent?.Get<Control>();

    protected override void OnLateUpdate()
    {
        if (key is null)
        {
            return;
        }

        var down = ((Moulding.Lip - 2) * key.Sink) - (key.IsHovered ? Raised * (1 - key.Sink) : 0);
        var rect = (RectTransform)Transform;
        (rect.AnchorMin, rect.AnchorMax) = (Vector2.Zero, Vector2.One);
        (rect.SizeDelta, rect.AnchoredPosition) = (new Vector2(0, -Moulding.Lip), new Vector2(0, (Moulding.Lip / 2) - down));
    }

    /// <summary>Nothing jumps in the first frame.</summary>
    protected override void OnEnable()
    {
        key ??= Owner.Parent?.Get<Control>();
        OnLateUpdate();
    }
}
