namespace Zell.Engine.Content;

/// <summary>What a catalog says about one piece of content.</summary>
/// <param name="Key">The name by which the game asks for it, such as "vehicles/scout".</param>
/// <param name="Guid">The lasting identity that files refer to; empty where there is none.</param>
/// <param name="Type">The short name of the class that it becomes.</param>
/// <param name="File">Where it is, relative to the catalog.</param>
/// <param name="Labels">Names of sets that it belongs to.</param>
/// <param name="Dependencies">The keys of everything that it needs, directly or not.</param>
public sealed record CatalogEntry(
    string Key,
    string Guid,
    string Type,
    string File,
    IReadOnlyList<string> Labels,
    IReadOnlyList<string> Dependencies);
