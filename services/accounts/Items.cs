using System.Text.Json;

namespace Zell.Clankers.Accounts;

/// <summary>The parts and coins that lead a vehicle to its next level.</summary>
public sealed record UpgradePrice(int Parts, int Coins);

/// <summary>What players can own, and what it costs. The game and the backend are built with the same <c>items.json</c>.</summary>
/// <param name="Vehicles">Their item types.</param>
/// <param name="Upgrades">From level 1 on.</param>
public sealed record Items(IReadOnlyList<long> Vehicles, IReadOnlyList<UpgradePrice> Upgrades)
{
    private static readonly JsonSerializerOptions Layout = new(JsonSerializerDefaults.Web) { ReadCommentHandling = JsonCommentHandling.Skip };

    public static Items All { get; } = Read();

    public int HighestLevel => Upgrades.Count + 1;

    private static Items Read()
    {
        using var file = typeof(Items).Assembly.GetManifestResourceStream("items.json")!;
        return JsonSerializer.Deserialize<Items>(file, Layout)!;
    }
}
