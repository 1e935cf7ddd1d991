using System.Numerics;
using Zell.Engine.Entities;

namespace Zell.Engine.Physics;

/// <summary>How the bodies of a world are stepped. A singleton; a world without one uses <see cref="Default"/>.</summary>
public record struct PhysicsSettings : IComponent
{
    public Vector3 Gravity;

    /// <summary>How often a step goes through all contacts to agree on their impulses.</summary>
    public int SolverIterations;

    public static PhysicsSettings Default => new() { Gravity = new Vector3(0, -9.81f, 0), SolverIterations = 4 };

    public static PhysicsSettings Of(EntityManager entities) =>
        entities.HasSingleton<PhysicsSettings>() ? entities.Singleton<PhysicsSettings>() : Default;
}
