namespace Zell.Engine.Canvas;

public enum FontWeight
{
    Medium,
    SemiBold,
    Bold,

    /// <summary>Bold, swollen by a round stroke of 3.6 % of the size.</summary>
    Moulded,
}

/// <summary>How a line of text is set.</summary>
public readonly record struct TextStyle(float Size, FontWeight Weight = FontWeight.Bold)
{
    /// <summary>What is added between two letters: large ones stand closer together.</summary>
    public float Spacing => Size * Size switch { >= 60 => -0.018f, >= 36 => -0.006f, _ => -0.004f };
}
