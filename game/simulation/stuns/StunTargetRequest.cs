using Zell.Engine.Entities;
using Zell.Halcyon.Net;

namespace Zell.Clankers.Simulation;

/// <summary>Asks for a stun.</summary>
/// <param name="TargetEntity">What is stunned.</param>
/// <param name="OriginEntity">The vehicle that did it.</param>
/// <param name="DamageData">What it costs the target.</param>
/// <param name="StunnedStateId">The kind of stun.</param>
public readonly record struct StunTargetRequest(
    Entity TargetEntity, HcNetEntityReference OriginEntity, DamageData DamageData, int StunnedStateId);
