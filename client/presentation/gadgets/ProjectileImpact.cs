using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>What is seen where a projectile ends.</summary>
public sealed class ProjectileImpact : Behaviour
{
    public Effect effect = new SparksEffect();

    public float size = 1;

    /// <summary>What else happens there.</summary>
    public SceneEvent? onImpact;

    /// <param name="at">Where it ended.</param>
    /// <param name="direction">The way it flew.</param>
    public void Show(Vector3 at, Vector3 direction)
    {
        RenderWorld.Current.Effects.Play(effect, at, Quaternion.LookRotation(-direction), size);
        onImpact?.Invoke();
    }
}
