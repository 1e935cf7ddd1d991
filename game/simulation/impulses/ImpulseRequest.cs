using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Clankers.Simulation;

/// <summary>Asks for a push.</summary>
/// <param name="data">What kind of push.</param>
/// <param name="origin">Where it comes from.</param>
/// <param name="direction">The way that it goes, such as the flight of a projectile.</param>
/// <param name="target">What is pushed.</param>
public readonly record struct ImpulseRequest(ImpulseData data, Vector3 origin, Vector3 direction, Entity target);
