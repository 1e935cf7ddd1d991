using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets a vehicle flash and throw sparks when it is hurt, explode when it is lost, and shine when it comes back.</summary>
public sealed class HealthVisuals : Behaviour
{
    private const float FlashTime = 0.08f;

    /// <summary>More than three flashes a second do harm to some eyes.</summary>
    private const float FlashInterval = 0.34f;

    public VehicleVisibility visibility = null!;

    public Effect hit = new SparksEffect();

    public Effect explosion = new ExplosionEffect();

    public Effect comeback = new ReturnEffect();

    /// <summary>What else happens when it explodes.</summary>
    public SceneEvent? onExplosion;

    private readonly List<MeshRenderer> flashing = [];
    private double flashStart = double.NegativeInfinity;
    private float health = 1;
    private bool isVisible = true;
    private bool isNew;

    public void OnDeadStart(long damageSourcePlayerUniqueId)
    {
    }

    public void OnDeadFinish()
    {
    }

    /// <summary>It is new in a match that runs, as one is that comes back in place of another.</summary>
    public void Arrive() => isNew = true;

    /// <param name="healthPercent">What is left, from 0 to 1.</param>
    public void OnHealthChanged(float healthPercent)
    {
        if (healthPercent < health && isVisible && Runtime.Current.Time.Now - flashStart >= FlashInterval)
        {
            flashStart = Runtime.Current.Time.Now;
            Owner.GetAllInChildren(flashing);
            var upward = Quaternion.LookRotation(Vector3.UnitY, -Transform.Forward);
            RenderWorld.Current.Effects.Play(hit, Transform.Position + new Vector3(0, 0.6f, 0), upward);
        }

        health = healthPercent;
    }

    /// <summary>Who joins late sees no explosion of a vehicle that was lost long ago.</summary>
    protected override void OnStart() => isVisible = visibility.IsVisible && !isNew;

    protected override void OnUpdate()
    {
        if (flashing.Count > 0)
        {
            Flash((float)(Runtime.Current.Time.Now - flashStart));
        }
    }

    /// <summary>Late, as a vehicle that comes back has been put in its place by then.</summary>
    protected override void OnLateUpdate()
    {
        if (visibility.IsVisible != isVisible)
        {
            isVisible = visibility.IsVisible;
            var size = isVisible ? Get<VehicleModel>()!.Radius : 1;
            RenderWorld.Current.Effects.Play(isVisible ? comeback : explosion, Transform.Position, size);
            if (!isVisible)
            {
                onExplosion?.Invoke();
            }
        }
    }

    private void Flash(float age)
    {
        var strength = 1 - Scalar.Saturate((age - FlashTime) / FlashTime);
        foreach (var renderer in flashing)
        {
            renderer.Flash = strength;
        }

        if (strength == 0)
        {
            flashing.Clear();
        }
    }
}
