using System.Text.Json.Serialization;
using Zell.Engine.Entities;
using Zell.Engine.Maths;

namespace Zell.Clankers.Simulation;

/// <summary>What a vehicle can bear. Damage is gathered during a tick and counted once at its end.</summary>
public struct HealthComponent : IComponent
{
    public float MaxHealth;
    public float DamageAccumulated;
    public float DamagePendingToApply;

    /// <summary>The own number of the player who caused the latest damage; 0 for nobody.</summary>
    public long DamageSourcePlayerUniqueId;

    [JsonIgnore]
    public readonly float Health => Scalar.Max(0, MaxHealth - DamageAccumulated);

    /// <summary>From 0 to 1.</summary>
    [JsonIgnore]
    public readonly float HealthPercent => Scalar.Saturate(Health / MaxHealth);
}
