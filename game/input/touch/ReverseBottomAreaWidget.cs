using System.Numerics;
using Zell.Engine.Animation;
using Zell.Engine.Canvas;

namespace Zell.Clankers.Input;

/// <summary>A strip at the foot of the screen: while the driving finger is there, the vehicle goes backwards.</summary>
public sealed class ReverseBottomAreaWidget : InputWidget, IReverseProvider
{
    public MultiObjectVisibility visibleObjectsWhileForward = new();
    public MultiObjectVisibility visibleObjectsWhileReverse = new();
    public MultiImageColorBlend reverseColorBlend = new();

    public ClipPlayer? animationController;
    public AnimationClip? animationOnPress;
    public AnimationClip? animationOnRelease;

    public bool IsReversing { get; private set; }

    public override bool UseWidgetRectAsTouchFilter => false;

    public override void OnPress(Vector2 screenPosition)
    {
        SetReverse(IsScreenPositionInsideBoundsRect(screenPosition));
        PlayAnimation(animationOnPress);
    }

    public override void OnDrag(Vector2 screenPosition, Vector2 delta) => SetReverse(IsScreenPositionInsideBoundsRect(screenPosition));

    public override void OnRelease(Vector2 screenPosition) => OnCancel();

    public override void OnCancel()
    {
        SetReverse(false);
        PlayAnimation(animationOnRelease);
    }

    protected override void OnStart() => OnCancel();

    private void SetReverse(bool isInReverseArea)
    {
        IsReversing = isInReverseArea;
        reverseColorBlend.SetBlend(isInReverseArea ? 1 : 0);
        visibleObjectsWhileReverse.SetObjectsVisible(isInReverseArea);
        visibleObjectsWhileForward.SetObjectsVisible(!isInReverseArea);
    }

    private void PlayAnimation(AnimationClip? clip)
    {
        if (animationController is not null)
        {
            animationController.Clip = clip;
            animationController.Play();
        }
    }
}
