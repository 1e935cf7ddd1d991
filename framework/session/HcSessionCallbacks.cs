namespace Zell.Halcyon.Session;

/// <summary>Runs once a frame, before the session's assets, changes and systems.</summary>
public delegate void PreEcsUpdateCallback();

/// <summary>Runs before each fixed step, with the tick of that step.</summary>
public delegate void PreFixedStepCallback(float fixedDeltaTime, uint simulationTick);

/// <summary>Runs after each fixed step, with the tick of that step.</summary>
public delegate void PostFixedStepCallback(float fixedDeltaTime, uint simulationTick);

/// <summary>Runs once after the last fixed step of a frame, and not at all in a frame without a step.</summary>
public delegate void PostFinalFixedStepCallback(float fixedDeltaTime, uint simulationTick);

/// <summary>Runs once a frame, after the session's systems.</summary>
public delegate void PostEcsUpdateCallback();
