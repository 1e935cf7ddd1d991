namespace Zell.Engine.Desktop;

/// <summary>How a drawn colour joins what is there. Colours are premultiplied: an alpha of 0 adds light.</summary>
public enum Blending
{
    Replace,
    Cover,
    Multiply,
}

public enum Comparison
{
    Never,
    Less,
    Equal,
    LessOrEqual,
    Greater,
    NotEqual,
    GreaterOrEqual,
    Always,
}

public enum Culling
{
    Back,
    Front,
    None,
}

public enum StencilAction
{
    Keep,
    Zero,
    Replace,
    Increase,
    Decrease,
    Invert,
}

/// <summary>Marks pixels with a number, or draws only where a number stands.</summary>
public readonly record struct StencilState(bool IsOn)
{
    public byte Reference { get; init; }

    public Comparison Compare { get; init; } = Comparison.Always;

    public StencilAction Pass { get; init; }

    public StencilAction Fail { get; init; }

    public StencilAction DepthFail { get; init; }
}

/// <summary>Everything about a draw that is neither shape nor shader.</summary>
public readonly record struct RenderState()
{
    public static readonly RenderState Solid = new();

    /// <summary>For passes over the whole picture.</summary>
    public static readonly RenderState FullScreen = new() { Depth = Comparison.Always, WritesDepth = false, Culling = Culling.None };

    public Blending Blending { get; init; }

    public Comparison Depth { get; init; } = Comparison.LessOrEqual;

    public bool WritesDepth { get; init; } = true;

    public bool WritesColour { get; init; } = true;

    public Culling Culling { get; init; }

    /// <summary>Only the edges of triangles.</summary>
    public bool IsWire { get; init; }

    /// <summary>Pushes depth away, by slope and by a constant: keeps a surface from shading itself.</summary>
    public float SlopeBias { get; init; }

    public float DepthBias { get; init; }

    public StencilState Stencil { get; init; }
}
