using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>A kind of stun: what a gadget does to the vehicle that it hits.</summary>
public sealed class StunnedStateConfiguration : DataAssetWithGUIDKey
{
    public StunnedStateManagement stateManagement = new();
    public StunnedStateGravityManagement gravityManagement = new();

    // Spins about the world's up, right and forward axes.
    public StunnedStateRotationAnimation yawAnimation = new();
    public StunnedStateRotationAnimation pitchAnimation = new();
    public StunnedStateRotationAnimation rollAnimation = new();

    public StunnedStateData ToComponentData()
    {
        var data = new StunnedStateData
        {
            YawAnimationData = yawAnimation.ToComponentData(),
            PitchAnimationData = pitchAnimation.ToComponentData(),
            RollAnimationData = rollAnimation.ToComponentData(),
        };
        stateManagement.ConfigureComponentData(ref data);
        gravityManagement.ConfigureComponentData(ref data);
        return data;
    }
}

/// <summary>All kinds of stuns of a match.</summary>
public sealed class StunnedStateConfigurationCollection : DataAssetList<StunnedStateConfiguration>
{
    public StunnedStateData[] ConvertToStunnedStateDataArray() => [.. objectsList.Select(state => state.ToComponentData())];
}

/// <summary>How long a stun lasts and what the vehicle may still do.</summary>
public sealed class StunnedStateManagement
{
    public float duration = 2;
    public bool disableVehicleMechanics = true;
    public bool canBeTarget = true;

    /// <summary>How much more gadgets like to aim at a vehicle that is stunned already.</summary>
    public float beingATargetPreference;

    /// <summary>The share of the horizontal speed that is lost during the stun.</summary>
    public float stopMomentumPercent = 1;

    public void ConfigureComponentData(ref StunnedStateData data)
    {
        data.Duration = duration;
        data.DisableMechanics = disableVehicleMechanics;
        data.CanBeTarget = canBeTarget;
        data.BeingATargetPreference = beingATargetPreference;
        data.StopMomentumPercent = stopMomentumPercent;
    }
}

/// <summary>Whether a stunned vehicle floats, and between which speeds and heights.</summary>
public sealed class StunnedStateGravityManagement
{
    public float gravityFactor = 1;
    public Vector2 verticalVelocityRange = new(-1, 1);
    public Vector2 heightRange = new(0, 0.5f);

    /// <summary>The ranges mean something only to a vehicle that floats.</summary>
    public bool ShowGravityOptions => gravityFactor < 1;

    public void ConfigureComponentData(ref StunnedStateData data)
    {
        data.GravityFactor = gravityFactor;
        data.VerticalVelocityRange = verticalVelocityRange;
        data.HeightRange = heightRange;
    }
}

/// <summary>How a stunned vehicle spins about one axis. Without an animation of its own it does not.</summary>
public sealed class StunnedStateRotationAnimation
{
    public bool enabled = true;

    /// <summary>Whether the spin replaces what the vehicle has. Otherwise it adds to it in every tick.</summary>
    public bool absoluteRotation = true;

    public float speedDegrees;

    /// <summary>A factor of the spin by how far the stun has come, from 0 to 1.</summary>
    public Curve animation = Curve.Constant(0);

    public StunnedStateRotationAnimationData ToComponentData() =>
        enabled ? new(animation, speedDegrees * Scalar.DegreesToRadians, absoluteRotation) : default;
}
