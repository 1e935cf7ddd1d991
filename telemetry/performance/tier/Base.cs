using Zell.Engine.Content;

namespace Zell.Performance.TierDetectionModule;

/// <summary>
/// Known machines and graphics cards, and how fast they are. The lists of machines belong together by place, as do those of cards.
/// A machine that is sold with different cards stands there once for each.
/// </summary>
public sealed class Base : DataAsset
{
    public const byte NoTier = 255;

    /// <summary>Machines, by <see cref="PerformanceTierDetector.GetDeterministicHashCode"/> of their name in lower case.</summary>
    public int[] models { get; set; } = [];

    /// <summary>The tier of each machine.</summary>
    public byte[] tiers { get; set; } = [];

    /// <summary>The tiers, slowest first.</summary>
    public string[] names { get; set; } = [];

    /// <summary>The card of each machine.</summary>
    public byte[] gpuModels { get; set; } = [];

    /// <summary>The tier of each card; <see cref="NoTier"/> for one that doesn't decide.</summary>
    public byte[] gpuTiers { get; set; } = [];

    /// <summary>Cards in lower case. One text may list a whole family.</summary>
    public string[] gpuNames { get; set; } = [];

    public void Create(int size, int tierCount) =>
        (models, tiers, gpuModels, names) = (new int[size], new byte[size], new byte[size], new string[tierCount]);

    public void CreateGpuNames(int gpuModelsCount) => (gpuNames, gpuTiers) = (new string[gpuModelsCount], new byte[gpuModelsCount]);

    public byte GetIndexByName(string tierName) => Array.IndexOf(names, tierName) is >= 0 and var index ? (byte)index : NoTier;
}
