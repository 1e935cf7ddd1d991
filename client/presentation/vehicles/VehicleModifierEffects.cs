using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;
using Zell.Engine;

namespace Zell.Clankers.Presentation;

/// <summary>Effects that play while the ground does one certain thing to a vehicle, such as boosting it.</summary>
public sealed class VehicleModifierEffects : VehiclePhysicsModifiersReceiver
{
    public VehiclePhysicsModifiersId modifier;

    public EffectPlayer[] effects = [];

    /// <summary>So many seconds longer they can be seen.</summary>
    public float afterglow;

    private double lastActed = double.NegativeInfinity;

    public override void ReceiveNewStatus(bool isOnGround, uint activePhysicsModifiersMask, float speedPercent, float health)
    {
        var now = Runtime.Current.Time.Now;
        lastActed = (activePhysicsModifiersMask & (1u << (int)modifier)) != 0 ? now : lastActed;
        foreach (var effect in effects)
        {
            effect.SetEmitting(now - lastActed <= afterglow);
        }
    }
}
