namespace Zell.Clankers.Codecs;

/// <summary>How fine the steps are in which a number travels.</summary>
public interface IScale
{
    /// <summary>How many steps make 1.</summary>
    static abstract float Steps { get; }

    static abstract float StepSize { get; }
}

public readonly struct Thousandths : IScale
{
    public static float Steps => 1000;

    public static float StepSize => 0.001f;
}

public readonly struct TenThousandths : IScale
{
    public static float Steps => 10000;

    public static float StepSize => 0.0001f;
}
