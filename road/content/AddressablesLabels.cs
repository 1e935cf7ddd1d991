namespace Zell.Clankers.Road;

/// <summary>Sets of content that are brought before the first screen. The names are those of the labels.</summary>
public enum AddressablesLabels
{
    SoundBank = 0,

    /// <summary>All that a first match needs.</summary>
    Preload = 1,
}
