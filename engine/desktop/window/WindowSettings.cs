namespace Zell.Engine.Desktop;

/// <summary>What a window is like when it opens.</summary>
public sealed record WindowSettings
{
    public string Title { get; init; } = "";

    /// <summary>Width in the desktop's own units; a fine screen has more pixels to each.</summary>
    public int Width { get; init; } = 1280;

    public int Height { get; init; } = 720;

    /// <summary>The window is larger for whoever has told the system to show everything larger.</summary>
    public bool FollowsScale { get; init; }

    /// <summary>Frames wait for the display. Off for measurements and tests.</summary>
    public bool VerticalSync { get; init; } = true;

    /// <summary>The graphics driver reports every wrong call, which costs time.</summary>
    public bool ReportGraphicsErrors { get; init; }
}
