namespace Zell.Halcyon.Session;

/// <summary>What one session has in the frame loop.</summary>
/// <param name="InitializeFunction">Runs the world's initialisation group.</param>
/// <param name="SimulationFunction">Runs the world's simulation group.</param>
/// <param name="PresentationFunction">Runs the world's presentation group.</param>
/// <param name="UpdateFunction">The session's own update.</param>
/// <param name="DisposeFunction">Ends a session that was disposed during the frame.</param>
internal sealed record HcEnginePlayerLoopEntry(
    Action InitializeFunction,
    Action SimulationFunction,
    Action PresentationFunction,
    Action UpdateFunction,
    Action DisposeFunction);
