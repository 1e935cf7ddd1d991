using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets sparks fly where a vehicle is hit, and dust where it lands.</summary>
public sealed class VehicleImpactVisuals : Behaviour
{
    public Effect collision = new SparksEffect();

    public Effect landing = new LandingEffect();

    /// <summary>What else happens when it is rammed or hits a wall.</summary>
    public SceneEvent? onCollision;

    private VehicleModel model = null!;

    /// <param name="towards">The direction of what it hit.</param>
    public void OnCollision(Vector3 towards)
    {
        var at = Transform.Position + (Vectors.Normalize(towards) * model.Radius * 0.8f);
        RenderWorld.Current.Effects.Play(collision, at, Quaternion.LookRotation(Vector3.UnitY - towards), size: 1.6f);
        onCollision?.Invoke();
    }

    /// <param name="airTime">The seconds that it flew.</param>
    public void OnLand(float airTime)
    {
        var strength = Scalar.Min(0.8f + (airTime * 0.2f), 1.4f);
        RenderWorld.Current.Effects.Play(landing, Transform.Position + new Vector3(0, model.Ground, 0), model.Radius * strength);
    }

    protected override void OnAwake() => model = Owner.GetRequired<VehicleModel>();
}
