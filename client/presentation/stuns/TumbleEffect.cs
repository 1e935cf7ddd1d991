using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Violet hoops around a vehicle that was thrown: they tumble with it. Its size is the radius of the vehicle.</summary>
public sealed class TumbleEffect : Effect
{
    private static readonly Vector3 Violet = new(1.1f, 0.2f, 2.9f);

    public override float Duration => float.PositiveInfinity;

    public override float Life => 0;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment)
    {
        for (var hoop = 0; hoop < 3; hoop++)
        {
            var (sin, cos) = MathF.SinCos((hoop * MathF.PI / 3) + (moment.Age * 4));
            var up = (moment.Up * cos) + (moment.Forward * sin);
            AddHoop(sprites, moment.Place, moment.Right, up, moment.Size * 1.15f, 0.06f + (0.04f * moment.Size), Violet, 0.9f);
        }

        DizzyStars.Draw(sprites, moment, moment.Size * 1.45f, speed: 3.5f);
    }
}
