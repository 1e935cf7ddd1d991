using Orvane.Flow;
using Orvane.Injection;

namespace Zell.Clankers.Ui;

/// <summary>Begins a match. Who disposes of what it gives ends the match.</summary>
/// <param name="onMatchEnd">Called when the match has come to its own end.</param>
public delegate IDisposable MatchStarter(Action onMatchEnd);

/// <summary>The phase between menu and result: a match runs as long as the state is active.</summary>
public sealed class DriveState : DynamicDataAutoRegister
{
    private IDisposable? match;

    [Inject]
    public MatchStarter? StartMatch { get; private set; }

    public override void StateAttached(IStateLogicInterface owner)
    {
        base.StateAttached(owner);
        this.Inject();
    }

    public override void StateEnter(int inPortIndex)
    {
        base.StateEnter(inPortIndex);
        match = StartMatch!(() => StateSendSignal("MatchEnd"));
        StateSendSignal("Started");
    }

    public override void StateExit(int? exitPoint) => EndMatch();

    /// <summary>No state exits when the program ends.</summary>
    protected override void OnDestroy() => EndMatch();

    private void EndMatch()
    {
        match?.Dispose();
        match = null;
    }
}
