using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Blows up a bubble when its object is switched on, lets it wobble, and bursts it when the object is switched off.</summary>
public sealed class SoapBubble : Behaviour
{
    private const float BlowingTime = 0.25f;

    private readonly Effect burst = new BurstEffect();
    private double start;

    protected override void OnEnable()
    {
        start = Runtime.Current.Time.Now;
        Transform.LocalScale = Vector3.Zero;
    }

    protected override void OnUpdate()
    {
        var age = (float)(Runtime.Current.Time.Now - start);
        var left = 1 - Scalar.Saturate(age / BlowingTime);
        var wobble = MathF.Sin(age * 7) * (0.035f + (0.2f * left));
        Transform.LocalScale = new Vector3(1 + wobble, 1 - wobble, 1 + wobble) * (1 - (left * left * left));
    }

    protected override void OnDisable() => RenderWorld.Current.Effects.Play(burst, Transform.Position, Transform.WorldScale.X);
}
