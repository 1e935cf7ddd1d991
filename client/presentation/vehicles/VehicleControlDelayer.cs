/*
 * Blends two driver inputs for the base class, which keeps the time and restarts the way whenever
 * AreEquals finds a new target different.
 */
using Zell.Clankers.Simulation;
using Zell.Engine.Maths;

namespace Zell.Clankers.Presentation;

/// <summary>Moves what a driver is seen to do smoothly from one input to the next.</summary>
public sealed class VehicleControlDelayer(VehicleControl initialValue, VehicleControl initialTarget, float initialDelay)
    : ValueDelayer<VehicleControl>(initialValue, initialTarget, initialDelay)
{
    /// <summary>
    /// What can't be blended comes whole from a until halfway, then from b. Steering from -1 to 1
    /// is -0.5 at a quarter.
    /// </summary>
    protected override VehicleControl Interpolate(VehicleControl a, VehicleControl b, float percent) => (percent < 0.5f ? a : b) with
    {
        Steering = Scalar.Lerp(a.Steering, b.Steering, percent),
        Throttle = Scalar.Lerp(a.Throttle, b.Throttle, percent),
    };

    protected override bool AreEquals(VehicleControl a, VehicleControl b) =>
        a.Brake == b.Brake && a.Gadget == b.Gadget && a.Actions == b.Actions
        && AreSimilar(a.Steering, b.Steering) && AreSimilar(a.Throttle, b.Throttle);
}
