using Zell.Clankers.Rendering;

namespace Zell.Clankers.Presentation;

/// <summary>Three stars that circle above a stunned vehicle.</summary>
public sealed class StunEffect : Effect
{
    public override float Duration => float.PositiveInfinity;

    public override float Life => 0;

    public override void Draw(SpriteBatch sprites, in EffectMoment moment) => DizzyStars.Draw(sprites, moment, 1.65f * moment.Size);
}
