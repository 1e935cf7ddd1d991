/*
 * Looks up a machine's tier by the hash of its model name and, where that doesn't settle it, by
 * its graphics card. Exactly one entry for the model decides alone; among several, the card
 * chooses. Without a usable model, the cards that match are averaged.
 */
namespace Zell.Performance.TierDetectionModule;

/// <summary>By what the tier of a machine was found, or why it wasn't.</summary>
public enum DetectionType
{
    CanNotDetect = 0,
    DetectedByModel = 1,
    DetectedByModelAndGpu = 2,
    DetectedByGpu = 3,
    ProblemWithDatabase = 4,
}

/// <param name="tierName">Nothing if the machine is unknown.</param>
/// <param name="detectionType">How that was found out.</param>
public delegate void TierCallback(string? tierName, DetectionType detectionType);

/// <summary>Looks a machine up.</summary>
internal static class TierDetection
{
    internal static (byte Tier, DetectionType Type) Detect(Base database, string model, string graphics)
    {
        var hash = PerformanceTierDetector.GetDeterministicHashCode(model.ToLowerInvariant());
        var candidates = Enumerable.Range(0, database.models.Length).Where(index => database.models[index] == hash).ToArray();
        // Lower case comes first because the texts to remove are in lower case: "X (TM) 640"
        // becomes "x 640".
        var gpu = graphics.ToLowerInvariant().Replace("(tm) ", "", StringComparison.Ordinal).Replace(" rogue ", " ", StringComparison.Ordinal);
        return candidates switch
        {
            [var only] => (database.tiers[only], DetectionType.DetectedByModel),
            [_, _, ..] when model.Length > 0 => (ChooseByCard(database, candidates, gpu), DetectionType.DetectedByModelAndGpu),
            _ => DetectByCard(database, gpu),
        };
    }

    private static byte ChooseByCard(Base database, int[] candidates, string gpu)
    {
        // FindIndex gives a position among the candidates, not in the database, hence the second
        // step through candidates below. If no card matches, or the card has NoTier, the first
        // candidate's own tier counts.
        var chosen = Array.FindIndex(candidates, candidate => Contains(database.gpuNames[database.gpuModels[candidate]], gpu));
        var tier = chosen < 0 ? Base.NoTier : database.gpuTiers[database.gpuModels[candidates[chosen]]];
        return tier == Base.NoTier ? database.tiers[candidates[0]] : tier;
    }

    private static (byte Tier, DetectionType Type) DetectByCard(Base database, string gpu)
    {
        // The index counts through gpuTiers and is used for gpuNames, so both lists need the same
        // order and length.
        var tiers = database.gpuTiers
            .Where((tier, index) => tier != Base.NoTier && gpu.Length > 0 && Contains(database.gpuNames[index], gpu))
            .Select(tier => (float)tier).ToArray();
        // Halves round to the even tier: 1 and 2 give 2, but 2 and 3 also give 2.
        return tiers.Length == 0
            ? (Base.NoTier, DetectionType.CanNotDetect)
            : ((byte)MathF.Round(tiers.Average()), DetectionType.DetectedByGpu);
    }

    /// <summary>
    /// The machine's card is sought in the family's text, not the reverse: "x 640" is found in "x
    /// 630, x 640".
    /// </summary>
    private static bool Contains(string family, string gpu) => family.Contains(gpu, StringComparison.Ordinal);
}
