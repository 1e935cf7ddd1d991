/*
 * Draws an effect at a fixed Age in every late update, without ever advancing it. Show sets up a
 * new scene object for this, and changes to the properties take effect at the next draw.
 */
using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>Holds an effect at one moment, to be looked at.</summary>
public sealed class StillEffect : Behaviour
{
    public Effect? Effect { get; set; }

    public float Age { get; set; }

    /// <summary>How the thing came here.</summary>
    public Vector3 Velocity { get; set; }

    public float Size { get; set; } = 1;

    public int Seed { get; set; }

    public static void Show(
        Effect effect, Vector3 at, float age, Vector3 forward = default, Vector3 velocity = default, float size = 1, int seed = 5)
    {
        var still = new SceneObject(effect.GetType().Name).Add<StillEffect>();
        (still.Effect, still.Age, still.Velocity, still.Size, still.Seed) = (effect, age, velocity, size, seed);
        still.Transform.Position = at;
        // A zero vector has no direction to look in, so it stands for forward along Z.
        still.Transform.Rotation = Engine.Maths.Rotation.LookRotation(forward == default ? Vector3.UnitZ : forward, Vector3.UnitY);
    }

    protected override void OnLateUpdate()
    {
        // Emission never ends here, so only Age and the effect's own Duration limit it. The trail
        // is invented anew from Velocity; at zero it has no past.
        var moment = new EffectMoment(Age, float.PositiveInfinity, new EffectTrail(Transform.LocalToWorld, Velocity), Size, Seed);
        Effect?.Draw(RenderWorld.Current.Sprites, moment);
    }
}
