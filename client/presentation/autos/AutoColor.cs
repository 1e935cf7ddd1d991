/*
 * Both changes turn elapsed time into a share of the way and hand it to AutoColors.Paint, which
 * writes the blend to a mesh renderer or else to a graphic. The bounce runs its timer up and down
 * between 0 and timeAnim and counts each arrival at the start. The lerp runs its timer up once and
 * stops itself at the end.
 */
using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Autos;

/// <summary>Passes from one colour to another and back.</summary>
public sealed class AutoColorBounce : AutoBehaviour
{
    /// <summary>Of one way, in seconds.</summary>
    public float timeAnim = 1;

    public Color colorStart = Color.Black;

    public Color colorEnd = Color.White;

    /// <summary>So many times; 0 or less for ever.</summary>
    public int countMax = -1;

    private float timer;
    private bool increasing;
    private int count;

    /// <summary>
    /// Starts the count anew. The direction is left as it was, false on a new object.
    /// </summary>
    public override void StartAction()
    {
        (timer, count) = (0, 0);
        base.StartAction();
    }

    public void StartAction(float time, Color start, Color end)
    {
        (timeAnim, colorStart, colorEnd) = (time, start, end);
        StartAction();
    }

    /// <summary>
    /// Goes back to colorStart at once, as a timer of 0 paints the start of the way.
    /// </summary>
    public override void StopAction()
    {
        base.StopAction();
        timer = 0;
        Apply();
    }

    protected override void OnStart()
    {
        if (active)
        {
            StartAction();
        }
    }

    protected override void OnUpdate()
    {
        if (!active)
        {
            return;
        }

        // On a new object the first step goes below 0, which turns the direction and counts 1.
        // With countMax 2 the count reaches 3 after two full rounds, and there it stops.
        timer += increasing ? Runtime.Current.Time.DeltaTime : -Runtime.Current.Time.DeltaTime;
        if (timer > timeAnim)
        {
            (timer, increasing) = (timeAnim, false);
        }
        else if (timer < 0)
        {
            (timer, increasing) = (0, true);
            count++;
            if (countMax > 0 && count > countMax)
            {
                StopAction();
            }
        }

        Apply();
    }

    /// <summary>
    /// Divides by timeAnim, so that must be above 0.
    /// </summary>
    private void Apply() => AutoColors.Paint(this, colorStart, colorEnd, timer / timeAnim);
}

/// <summary>Passes from one colour to another, once.</summary>
public sealed class AutoColorLerp : AutoBehaviour
{
    public Color startColor;

    public Color endColor;

    /// <summary>In seconds.</summary>
    public float duration;

    private float time;

    /// <summary>
    /// Paints the start colour now instead of waiting for the next update.
    /// </summary>
    public void StartAction(float seconds)
    {
        AutoColors.Paint(this, startColor, endColor, 0);
        duration = seconds;
        StartAction();
    }

    public override void StopAction()
    {
        base.StopAction();
        // No start resets the clock, so the next run relies on this.
        time = 0;
    }

    protected override void OnUpdate()
    {
        if (active)
        {
            time += Runtime.Current.Time.DeltaTime;
            // Painted before the test for the end, so the last step, with a share of 1 or more,
            // still lands on endColor.
            AutoColors.Paint(this, startColor, endColor, time / duration);
            if (time >= duration)
            {
                StopAction();
            }
        }
    }
}

internal static class AutoColors
{
    /// <summary>Paints the model of an object, or else its picture in the interface.</summary>
    public static void Paint(AutoBehaviour auto, Color start, Color end, float amount)
    {
        // A last step may pass 1, so the share is held between 0 and 1.
        var colour = Color.Lerp(start, end, Scalar.Saturate(amount));
        if (auto.Get<MeshRenderer>() is { } renderer)
        {
            // A channel of 0.5 becomes 0.25 here, while a graphic takes the colour unsquared.
            var paint = new Vector3(colour.R * colour.R, colour.G * colour.G, colour.B * colour.B);   // about linear light
            renderer.Colours = renderer.Colours with { Body = paint, Team = paint };
        }
        else if (auto.Get<Graphic>() is { } graphic)
        {
            graphic.Color = colour;
        }
    }
}
