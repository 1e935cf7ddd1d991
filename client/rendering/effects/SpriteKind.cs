namespace Zell.Clankers.Rendering;

/// <summary>The pictures that effects are made of. The shader draws them: there are no textures.</summary>
public enum SpriteKind
{
    /// <summary>A soft ball of dust or smoke, lit from above.</summary>
    Puff,
    Glow,
    Streak,
    Star,
    Ring,

    /// <summary>The dark patch under a thing.</summary>
    Shade,

    /// <summary>Cools from white to red with the red part of its colour.</summary>
    Fire,

    /// <summary>A stretch of a line with soft sides. It has no ends of its own: others go on where it stops.</summary>
    Band,
}
