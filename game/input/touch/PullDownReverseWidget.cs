using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Clankers.Input;

/// <summary>
/// A rail on which the finger pulls the steering slider down to go backwards, and up again to go forwards. Only clearly vertical
/// movement counts, so that steering leaves the slider where it is; and the direction changes only at the ends of the rail.
/// </summary>
public sealed class PullDownReverseWidget : InputWidget, IReverseProvider
{
    /// <summary>The end of the rail where the vehicle goes forwards.</summary>
    public RectTransform reverseMinPosition = null!;

    /// <summary>The end, below the other one, where it goes backwards.</summary>
    public RectTransform reverseMaxPosition = null!;

    public RectTransform steeringSliderRoot = null!;
    public PullDownReverseConfigData toReverseConfiguration = new();
    public PullDownReverseConfigData toForwardConfiguration = new();
    public MultiImageColorBlend reverseColorBlend = new();
    public MultiObjectVisibility visibleObjectsWhileForward = new();
    public MultiObjectVisibility visibleObjectsWhileReverse = new();

    private float reversePercent;

    /// <summary>Tells developers why a movement counted or not.</summary>
    public event Action<string>? OnDebugLog;

    public bool IsReversing { get; private set; }

    /// <summary>How far the finger has pulled down so far, in pixels.</summary>
    public float AccumulatedDeltaY { get; private set; }

    public override bool UseWidgetRectAsTouchFilter => false;

    private PullDownReverseConfigData CurrentConfig => IsReversing ? toForwardConfiguration : toReverseConfiguration;

    private float ReverseLength => MathF.Abs(reverseMaxPosition.Position.Y - reverseMinPosition.Position.Y);

    private float ToReverseDir => Scalar.Sign(reverseMaxPosition.Position.Y - reverseMinPosition.Position.Y);

    public override void OnPress(Vector2 screenPosition)
    {
        ResetReverse();
        Follow(GetReversePercent(screenPosition));
    }

    public override void OnDrag(Vector2 screenPosition, Vector2 delta)
    {
        var touchReversePercent = GetReversePercent(screenPosition);
        if (IsValidDelta(delta, touchReversePercent))
        {
            Follow(CalculateNewReversePercent(delta, touchReversePercent));
        }
    }

    public override void OnRelease(Vector2 screenPosition) => ResetReverse();

    public override void OnCancel() => ResetReverse();

    protected override void OnStart() => ResetReverse();

    private void Follow(float percent)
    {
        SetReversePercent(percent);
        SetIsReversing(EvaluateIsReversing(percent));
    }

    /// <summary>Each direction holds until the other end of the rail.</summary>
    private bool EvaluateIsReversing(float percent) => IsReversing ? percent > 0 : percent >= 1;

    private void ResetReverse()
    {
        SetIsReversing(false);
        SetReversePercent(0);
        AccumulatedDeltaY = 0;
    }

    /// <summary>How far down the rail a finger is, from 0 to 1.</summary>
    private float GetReversePercent(Vector2 touchPosition) =>
        Scalar.Saturate((reverseMinPosition.Position.Y - touchPosition.Y) / ReverseLength);

    private void SetReversePercent(float percent)
    {
        reversePercent = percent;
        steeringSliderRoot.Position = Vectors.Lerp(reverseMinPosition.Position, reverseMaxPosition.Position, percent);
    }

    private void SetIsReversing(bool isReversing)
    {
        IsReversing = isReversing;
        visibleObjectsWhileForward.SetObjectsVisible(!isReversing);
        visibleObjectsWhileReverse.SetObjectsVisible(isReversing);
        reverseColorBlend.SetBlend(isReversing ? 1 : 0);
    }

    private bool IsValidDelta(Vector2 delta, float touchReversePercent)
    {
        OnDebugLog?.Invoke($">>> new delta : {delta}");
        if (IsReversing ? reversePercent < touchReversePercent : touchReversePercent < reversePercent)
        {
            OnDebugLog?.Invoke("--OK-- going to safe area");
            return true;
        }

        var (across, along) = (MathF.Abs(delta.X), MathF.Abs(delta.Y));
        if (along == 0 || along <= across)
        {
            OnDebugLog?.Invoke("not Vertical");
            return false;
        }

        var config = CurrentConfig;
        if (along - across < config.minVerticalDrag)
        {
            OnDebugLog?.Invoke($"not Vertical enough : verticalDrag : {along - across}, min : {config.minVerticalDrag}");
            return false;
        }

        var allowedDir = IsReversing ? -ToReverseDir : ToReverseDir;
        var currentDir = Scalar.Sign(delta.Y);
        if (!config.BasedOnAccumulatedDelta && currentDir != allowedDir)
        {
            OnDebugLog?.Invoke($"not allowed dir! allowedDir : {allowedDir} , currDir : {currentDir}");
            return false;
        }

        var minimum = Scalar.Lerp(config.minDeltaMinMax.X, config.minDeltaMinMax.Y, MathF.Abs(reversePercent - touchReversePercent));
        var isEnough = along >= minimum;
        OnDebugLog?.Invoke(isEnough
            ? $"--OK-- deltaY : {along:F2}, minDeltaY : {minimum:F2}"
            : $"not enough deltaY : {along:F2}, minDeltaY : {minimum:F2}");
        return isEnough;
    }

    private float CalculateNewReversePercent(Vector2 delta, float touchReversePercent)
    {
        AccumulatedDeltaY = Scalar.Clamp(AccumulatedDeltaY - delta.Y, 0, ReverseLength);
        return CurrentConfig.BasedOnAccumulatedDelta
            ? AccumulatedDeltaY / ReverseLength
            : Scalar.MoveTowards(reversePercent, touchReversePercent, CurrentConfig.maxCatchUpPercent);
    }

    /// <summary>How easily the slider leaves one end of the rail. Lengths are pixels.</summary>
    [Authored]
    public sealed class PullDownReverseConfigData
    {
        /// <summary>How much more a finger must move up or down than sideways.</summary>
        public float minVerticalDrag = 2;

        /// <summary>How far it must move at once: when it is level with the slider, and when it is a whole rail away.</summary>
        public Vector2 minDeltaMinMax = new(0, 15);

        /// <summary>The part of the rail by which the slider follows at once. With 0 it follows all movement, not the finger.</summary>
        public float maxCatchUpPercent = 0.3f;

        public bool BasedOnAccumulatedDelta => maxCatchUpPercent <= 0;
    }
}
