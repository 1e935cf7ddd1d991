namespace Zell.Clankers.Workshop;

/// <summary>What becomes of a source file, by the folder that it lies in.</summary>
internal enum SourceKind
{
    /// <summary>The game reads it as it is: data assets, scenes and their objects, shaders.</summary>
    Asset,

    /// <summary>Only the workshop reads it.</summary>
    Paints,

    Model,

    /// <summary>Recipes that become sounds.</summary>
    Sound,

    /// <summary>Recipes that become textures.</summary>
    Texture,

    Level,

    /// <summary>Becomes entities that are spawned during a match, or parts of levels.</summary>
    Template,
}
