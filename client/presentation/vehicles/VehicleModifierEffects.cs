using Zell.Clankers.Rendering;
using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Effects that play while the ground does one certain thing to a vehicle, such as boosting it.</summary>
public sealed class VehicleModifierEffects : VehiclePhysicsModifiersReceiver
{
    public VehiclePhysicsModifiersId modifier;

    public EffectPlayer[] effects = [];

    public override void ReceiveNewStatus(bool isOnGround, uint activePhysicsModifiersMask, float speedPercent, float health)
    {
        foreach (var effect in effects)
        {
            effect.SetEmitting((activePhysicsModifiersMask & (1u << (int)modifier)) != 0);
        }
    }
}
