using Orvane.Flow;

namespace Zell.Clankers.Tests.Flow;

/// <summary>Loads until the test lets it end. The copies that states make of it ask the same test.</summary>
internal sealed class SlowLoadable(Func<bool> isReady) : StateLoadableDescription
{
    private bool isAsked;

    public IStateLogic? Own { get; init; }

    public override AsyncLoadState State =>
        !isAsked ? AsyncLoadState.Unloaded : isReady() ? AsyncLoadState.Loaded : AsyncLoadState.LoadInProgress;

    public override IStateLogic? Logic => Own;

    public override AsyncLoadState Load(
        StateMachineContext context,
        IStateLogicInterface logicInterface,
        Action<AsyncLoadState, IStateLogic?>? loadResultCallback,
        object? withExisting)
    {
        isAsked = true;
        return State;
    }

    public override void Unload() => isAsked = false;

    public override string ToString() => "Slow";
}
