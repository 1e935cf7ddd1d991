using Zell.Clankers.Rendering;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Shows what any special ground does to a vehicle that can be seen, and that the vehicle is dead.</summary>
public sealed class VehicleVisualEffects : VehiclePhysicsModifiersReceiver
{
    private const float LeastSpeedPercent = 0.1f;

    public VehicleVisibility vehicleVisibility = null!;

    /// <summary>There while the vehicle stands or drives on such ground.</summary>
    public SceneObject[] placeholderObjects = [];

    /// <summary>Only while it drives.</summary>
    public EffectPlayer[] placeholderParticleSystems = [];

    public EffectPlayer[] deadParticleSystems = [];

    public SkidTrail[] mudSkidMarks = [];

    private bool wasDead;

    public override void ReceiveNewStatus(bool isOnGround, uint activePhysicsModifiersMask, float speedPercent, float health)
    {
        var isModified = activePhysicsModifiersMask != 0 && vehicleVisibility.IsVisible && isOnGround;
        foreach (var shown in placeholderObjects)
        {
            shown.SetActive(isModified);
        }

        var isMoving = isModified && MathF.Abs(speedPercent) > LeastSpeedPercent;
        Emit(placeholderParticleSystems, isMoving);
        foreach (var marks in mudSkidMarks)
        {
            marks.IsEmitting = isMoving;
        }

        ShowDeath(vehicleVisibility.IsVisible && health <= 0);
    }

    private static void Emit(EffectPlayer[] effects, bool on)
    {
        foreach (var effect in effects)
        {
            effect.SetEmitting(on);
        }
    }

    private void ShowDeath(bool isDead)
    {
        Emit(deadParticleSystems, isDead);
        if (isDead != wasDead && deadParticleSystems.Length > 0)
        {
            EngineLog.Info(isDead ? "Emit dead particles" : "Stop dead particles");
        }

        wasDead = isDead;
    }
}
