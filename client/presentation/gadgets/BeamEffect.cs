using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>A cone of green rings that roll away from a horn. It is 12 m long.</summary>
public sealed class BeamEffect : Effect
{
    private const float Reach = 12;
    private const int Rings = 9;

    private static readonly Vector3 Sound = new(0.3f, 3f, 0.75f);

    public override float Duration => float.PositiveInfinity;

    public override float Life => 0;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        for (var i = 0; i < Rings; i++)
        {
            var life = ((moment.Age * 2.2f) + (i / (float)Rings)) % 1;
            var radius = 0.3f + (Reach * life * 0.34f);
            var at = moment.Place + (moment.Forward * (Reach * life));
            AddHoop(sprites, at, moment.Right, moment.Up, radius, 0.05f + (0.08f * life), Sound, 0.9f * (1 - life));
        }

        sprites.Add(SpriteKind.Glow, moment.Place, 0.7f + (0.1f * MathF.Sin(moment.Age * 60)), Sound * 0.7f, 0);
    }
}
