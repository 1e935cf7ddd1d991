using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets a coin float and turn while nobody has it, and shine when somebody takes it.</summary>
public sealed class FreeCoin : Behaviour
{
    private const float DegreesPerSecond = 110;

    /// <summary>How far the coin floats above its place.</summary>
    public float height;

    public Effect taken = new CoinTakenEffect();

    /// <summary>Shades the ground below the coin while that is where it should be: not while it flies.</summary>
    public GroundShade? shade;

    private Vector3 lastPlace;
    private bool wasSeen;

    protected override void OnEnable() => wasSeen = false;

    protected override void OnUpdate()
    {
        // No two of them in step.
        var time = (float)(Runtime.Current.Time.Now % 3600) + (Owner.Id * 0.37f);
        Transform.LocalPosition = new Vector3(0, height + (0.09f * MathF.Sin(time * 2.3f)), 0);
        Transform.LocalRotation = Quaternion.AboutAxis(Vector3.UnitY, Scalar.Wrap(time * DegreesPerSecond, 360));
    }

    protected override void OnLateUpdate()
    {
        var place = Transform.Parent!.Position;
        shade?.Height = Vector3.DistanceSquared(place, lastPlace) < 1e-4f ? 0 : float.PositiveInfinity;
        lastPlace = place;
        wasSeen = true;
    }

    protected override void OnDisable()
    {
        if (wasSeen)
        {
            RenderWorld.Current.Effects.Play(taken, Transform.Position);
        }
    }
}
