using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>What becomes of each colour, by the same components that a volume may have.</summary>
internal sealed class LookupTable : TextureRecipe
{
    public List<GradingComponent> Components { get; set; } = [];

    public override TextureData Make() => GradeTable.Make(Components);
}
