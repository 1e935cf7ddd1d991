using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>What all states of one machine share.</summary>
/// <param name="log">Where the machine writes what it does, or none.</param>
/// <param name="loadedRoot">What the states load hangs below this.</param>
public sealed class StateMachineContext(StateMachineLog? log, Transform? loadedRoot)
{
    public Transform? LoadedRoot { get; } = loadedRoot;

    public StateMachineLog? Log { get; } = log;

    internal NamedData DynamicData { get; } = [];

    internal Dictionary<Type, object?> TypedDynamicData { get; } = [];
}
