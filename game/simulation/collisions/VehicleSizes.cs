namespace Zell.Clankers.Simulation;

/// <summary>The size classes of vehicles, which decide how they fare when they meet.</summary>
public enum VehicleSizes
{
    XS = 0,
    S = 1,
    M = 2,
    L = 3,
    XL = 4,
}
