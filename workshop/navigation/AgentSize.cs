namespace Zell.Clankers.Workshop;

/// <summary>What the least able vehicle needs and can do, so that every way is open to all. Lengths are in metres.</summary>
internal static class AgentSize
{
    /// <summary>The widest vehicle is 2.5 wide.</summary>
    public const float Radius = 1.4f;

    public const float Height = 2.5f;

    /// <summary>The steepest ground, in degrees.</summary>
    public const float Slope = 42;

    public const float Step = 0.35f;

    /// <summary>The weakest jump peaks at 1.5.</summary>
    public const float Jump = 1.25f;

    public const float Fall = 4;

    /// <summary>From mesh to mesh, so a radius wider at both ends than the gap.</summary>
    public const float Leap = 13;
}
