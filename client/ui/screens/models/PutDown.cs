using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Lets what hangs below it arrive each time it comes into sight, like a toy that a hand puts down.</summary>
[UpdateOrder(40)]
public sealed class PutDown : Behaviour
{
    private const float Seconds = 0.25f;
    private const float Height = 0.7f;

    /// <summary>What has just been loaded took its time, and is seen to arrive all the same.</summary>
    private const float LongestStep = 1 / 30f;

    private float left;

    protected override void OnEnable()
    {
        left = 1;
        Place(0);
    }

    /// <summary>Late, as <see cref="StandsOnStage"/> measures it whole before.</summary>
    protected override void OnLateUpdate()
    {
        if (left <= 0)
        {
            return;
        }

        Place(left);
        left -= MathF.Min(Runtime.Current.Time.DeltaTime, LongestStep) / Seconds;
        if (left <= 0)
        {
            Place(0);
            Owner.GetInParents<StandsOnStage>()?.Measure();
        }
    }

    private void Place(float share)
    {
        var height = Height * share * share;
        Owner.GetInChildren<GroundShade>()?.Height = height;
        Transform.LocalPosition = new Vector3(0, height, 0);
        Transform.LocalScale = new Vector3(1 - (0.95f * share * share * share));
    }
}
