using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Lets the tyres of a vehicle raise dust and leave marks while they slide over the ground.</summary>
public sealed class VehicleTyreEffects : VehiclePhysicsModifiersReceiver
{
    /// <summary>Nothing slides that fast, in metres a second: the vehicle was put elsewhere.</summary>
    private const float FastestSlip = 60;

    /// <summary>So fast to the side, in metres a second, dust rises.</summary>
    public float dustSlip = 2.5f;

    /// <summary>So fast to the side tyres leave marks.</summary>
    public float markSlip = 5;

    public EffectPlayer[] dust = [];

    public SkidTrail[] marks = [];

    private Vector3 lastPosition;
    private float slip;
    private bool isOnGround;

    public override void ReceiveNewStatus(bool isOnGround, uint activePhysicsModifiersMask, float speedPercent, float health) =>
        this.isOnGround = isOnGround;

    protected override void OnStart() => lastPosition = Transform.Position;

    protected override void OnUpdate()
    {
        var deltaTime = Runtime.Current.Time.DeltaTime;
        if (deltaTime > 0)
        {
            var sideways = MathF.Abs(Vector3.Dot(Transform.Position - lastPosition, Transform.Right)) / deltaTime;
            slip += ((sideways < FastestSlip ? sideways : 0) - slip) * (1 - MathF.Exp(-12 * deltaTime));
        }

        lastPosition = Transform.Position;
        foreach (var wheel in dust)
        {
            wheel.SetEmitting(isOnGround && slip > dustSlip);
        }

        foreach (var wheel in marks)
        {
            wheel.IsEmitting = isOnGround && slip > markSlip;
        }
    }
}
