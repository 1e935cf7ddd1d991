/*
 * Creates its logic directly from a class name, without the loader's queue. Load therefore
 * finishes within the call: the callback has run before it returns, and the state is Loaded or
 * Error, never LoadInProgress.
 */
using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>Logic that is a plain object of a class.</summary>
public sealed class StateLoadableClass : StateLoadableDescription
{
    private AsyncLoadState state;
    private IStateLogic? createdLogic;

    public string ClassName { get; set; } = "";

    public string ClassFullName { get; set; } = "";

    public string ClassAssemblyQualifiedName { get; set; } = "";

    public override AsyncLoadState State => state;

    public override IStateLogic? Logic => createdLogic;

    public override AsyncLoadState Load(
        StateMachineContext context,
        IStateLogicInterface logicInterface,
        Action<AsyncLoadState, IStateLogic?>? loadResultCallback,
        object? withExisting)
    {
        // A blank name gives no logic and ends in Error without a log entry; a failed creation is
        // logged by Create.
        createdLogic = string.IsNullOrWhiteSpace(ClassFullName) ? null : Create();
        state = createdLogic is null ? AsyncLoadState.Error : AsyncLoadState.Loaded;
        // Both fields are set first, so the callback can already read State and Logic.
        loadResultCallback?.Invoke(state, createdLogic);
        return state;
    }

    public override void Unload()
    {
        state = AsyncLoadState.Unloaded;
        // Only the reference is dropped; nothing is called on the logic.
        createdLogic = null;
    }

    public override string ToString() => $"Loadable Class '{(ClassFullName.Length == 0 ? "unknown" : ClassFullName)}'";

    private IStateLogic? Create()
    {
        try
        {
            // An exception becomes null, which Load turns into Error, so it doesn't reach the
            // caller.
            return StateMachineClassCreator.CreateClassInstance(ClassFullName);
        }
        catch (Exception exception)
        {
            EngineLog.Error($"The flow logic '{ClassFullName}' can't be created.", exception);
            return null;
        }
    }
}
