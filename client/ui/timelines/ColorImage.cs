/*
 * Tints a Graphic with the weighted sum of its track's clip colours. The mixer reads the templates
 * on each Apply and keeps no state, so the last colour set stays when the timeline ends.
 */
using Zell.Engine.Animation;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>Colours a graphic; where clips overlap, their colours mix by their weights. Between clips it stays as it is.</summary>
public sealed class ColorImageTrack : TimelineTrack<ColorImageClip>
{
    public override Type TargetType => typeof(Graphic);

    public override TimelineMixer CreateMixer(TimelineDirector director) => new ColorImageMixerBehaviour(this);
}

public sealed class ColorImageClip : TemplateClip<ColorImageBehaviour>;

public sealed class ColorImageBehaviour : TimelineClipBehaviour
{
    public Color color = Color.White;
}

internal sealed class ColorImageMixerBehaviour(ColorImageTrack track) : TimelineMixer
{
    public override void Apply(object? target, float time)
    {
        var sum = Color.Clear;
        foreach (var clip in track.Clips)
        {
            var (weight, color) = (clip.Weight(time), clip.Template.color);
            // The sum is not divided by the total weight: opaque red at 0.25 and blue at 0.75 give
            // (0.25, 0, 0.75, 1), but a lone white clip at 0.5 gives 0.5 in all four channels.
            sum = new Color(
                sum.R + (weight * color.R), sum.G + (weight * color.G), sum.B + (weight * color.B), sum.A + (weight * color.A));
        }

        if (target is Graphic graphic && sum != Color.Clear)
        {
            graphic.Color = sum;
        }
    }
}
