namespace Zell.Clankers.Services;

public sealed class ClankersPlayerDto
{
    /// <summary>The name.</summary>
    public string? N;

    /// <summary>The level.</summary>
    public int L;

    public int Xp;
}
