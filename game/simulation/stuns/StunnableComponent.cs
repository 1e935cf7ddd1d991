using System.Text.Json.Serialization;
using Zell.Engine.Entities;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>The stun by a gadget that a vehicle suffers from, if any. Collisions have stuns of their own.</summary>
public struct StunnableComponent : IComponent
{
    /// <summary>Names the <see cref="StunnedStateConfiguration"/>; 0 for none.</summary>
    public int CurrentStunnedStateId;

    /// <summary>The seconds left; -1 for a stun that begins in the next tick.</summary>
    public float StunnedTimer;

    public DamageData CurrentDamageData;
    public Entity StunnedSourceEntity;

    [JsonIgnore]
    public readonly bool IsStunned => StunnedTimer > 0 && CurrentStunnedStateId != StunnedStatesTable.NullStateId;
}

public static class StunnableComponentExtensions
{
    /// <summary>Whether the stun keeps the vehicle from being driven.</summary>
    public static bool IsVehicleMechanicsStunned(this in StunnableComponent stunnable, StunnedStatesTable table) =>
        stunnable.IsStunned && table[stunnable.CurrentStunnedStateId].DisableMechanics;

    public static bool IsStunnedAndCannotBeTarget(this in StunnableComponent stunnable, StunnedStatesTable table) =>
        stunnable.IsStunned && !table[stunnable.CurrentStunnedStateId].CanBeTarget;

    /// <summary>How far the stun has come, from 0 to 1.</summary>
    public static float GetStunnedTimerPercent(this in StunnableComponent stunnable, in StunnedStateData stateData) =>
        Scalar.Saturate(1 - (stunnable.StunnedTimer / stateData.Duration));
}
