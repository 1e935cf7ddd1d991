/*
 * Folds the modifiers in force on a vehicle into one set of values. GetModifiersCombined starts
 * from the neutral values and passes each matching entry through CombineModifiers.
 */
namespace Zell.Clankers.Simulation;

public static class PhysicsModifiersLogic
{
    /// <summary>
    /// Must come from new(), which sets the multipliers to 1. With default they would be 0 and wipe
    /// out every product.
    /// </summary>
    public static readonly PhysicsModifiersData DefaultModifiers = new();

    /// <summary>What all modifiers in force do together, given a vehicle's list and its set of active bits.</summary>
    public static PhysicsModifiersData GetModifiersCombined(PhysicsModifiersDataList modifiersDataList, uint modifiersMask)
    {
        var combined = DefaultModifiers;
        // An empty mask skips the loop and yields the neutral values.
        for (var index = 0; modifiersMask != 0 && index < modifiersDataList.MaskIds.Length; index++)
        {
            // Entries sharing a bit all count: with masks 1, 4, 4 and active bits 4, the second
            // and third are combined.
            if ((modifiersDataList.MaskIds[index] & modifiersMask) != 0)
            {
                combined = CombineModifiers(combined, modifiersDataList.Values[index]);
            }
        }

        return combined;
    }

    /// <summary>
    /// Multipliers multiply and DragAdd sums: 0.5 and 0.5 give 0.25, while added drags of 1 and 2
    /// give 3.
    /// </summary>
    public static PhysicsModifiersData CombineModifiers(in PhysicsModifiersData data0, in PhysicsModifiersData data1) => new()
    {
        MaxSpeedMultiplier = data0.MaxSpeedMultiplier * data1.MaxSpeedMultiplier,
        AccelerationMultiplier = data0.AccelerationMultiplier * data1.AccelerationMultiplier,
        DecelerationMultiplier = data0.DecelerationMultiplier * data1.DecelerationMultiplier,
        LateralFrictionMultiplier = data0.LateralFrictionMultiplier * data1.LateralFrictionMultiplier,
        DragMultiplier = data0.DragMultiplier * data1.DragMultiplier,
        DragAdd = data0.DragAdd + data1.DragAdd,
        TurnSpeedMultiplier = data0.TurnSpeedMultiplier * data1.TurnSpeedMultiplier,
        TurnInterpolationMultiplier = data0.TurnInterpolationMultiplier * data1.TurnInterpolationMultiplier,
    };

    public static void Reset(out PhysicsModifiersData modifiersData) => modifiersData = DefaultModifiers;
}
