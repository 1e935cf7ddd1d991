using System.Numerics;
using Zell.Engine.Entities;
using Zell.Engine.Physics;

namespace Zell.Clankers.Simulation;

public static class SystemUtils
{
    /// <summary>The gravity of the system's world: that of its level, or the usual one.</summary>
    public static Vector3 GetGravity(EntitySystem system) => PhysicsSettings.Of(system.World.Entities).Gravity;
}
