namespace Zell.Engine.Navigation;

/// <summary>What the ground is, or how a link is passed.</summary>
public enum Area : byte
{
    Ground = 0,

    /// <summary>Ground that one rather goes round.</summary>
    Costly = 1,

    /// <summary>Off a ledge.</summary>
    Drop = 2,

    /// <summary>Over a wall or up a step.</summary>
    Hop = 3,

    /// <summary>Across a gap.</summary>
    Leap = 4,
}

/// <summary>The areas that somebody may use, a bit each.</summary>
[Flags]
public enum AreaMask
{
    None = 0,
    Ground = 1 << Area.Ground,
    Costly = 1 << Area.Costly,
    Drop = 1 << Area.Drop,
    Hop = 1 << Area.Hop,
    Leap = 1 << Area.Leap,
    All = Ground | Costly | Drop | Hop | Leap,
}

public static class AreaMaskExtensions
{
    public static bool Allows(this AreaMask mask, Area area) => (((int)mask >> (int)area) & 1) != 0;
}
