/*
 * Offers console commands that check the notifier's state once per step and log a line when it is
 * the wanted one, so that a script knows when to go on. The string commands parse their names,
 * then wrap the overloads for GameStates in Tell and return the routine for the caller to run. The
 * constructor registers the object with DebugMembers, and Dispose takes it out again.
 */
using System.Collections;
using Zell.Clankers.Start;
using Zell.Debugging;
using Zell.Engine.Diagnostics;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Automation;

/// <summary>Lets scripts wait until the program has got somewhere.</summary>
public sealed class GameFlowConsoleCommands : IDisposable
{
    private readonly BasicGameStateNotifier basicGameStateNotifier;

    public GameFlowConsoleCommands(BasicGameStateNotifier basicGameStateNotifier)
    {
        this.basicGameStateNotifier = basicGameStateNotifier;
        DebugMembers.Current.Add(this);
    }

    /// <exception cref="ArgumentException">There is no such state.</exception>
    [CMDCommand("Waits for a state of the game")]
    public IEnumerator WaitUntilGameState(string stateString) => Tell(WaitUntilGameState(Parse(stateString)), "WaitUntilGameState DONE");

    /// <inheritdoc cref="WaitUntilGameState(string)"/>
    [CMDCommand("Waits for one of two states of the game")]
    public IEnumerator WaitUntilAnyGameState(string stateString1, string stateString2) =>
        Tell(WaitUntilAnyGameState(Parse(stateString1), Parse(stateString2)), "WaitUntilAnyGameState DONE");

    public IEnumerator WaitUntilGameState(GameStates state) => WaitUntilAnyGameState(state);

    public IEnumerator WaitUntilAnyGameState(params GameStates[] states)
    {
        // Checked before the first yield, so a state already reached ends the wait at once. There
        // is no time limit here; the caller has to set one.
        while (!states.Contains(basicGameStateNotifier.CurrentState))
        {
            yield return null;
        }
    }

    public void Dispose() => DebugMembers.Current.Remove(this);

    /// <summary>
    /// Runs before any routine exists, so a bad name throws at the call and not at the first step.
    /// </summary>
    private static GameStates Parse(string name) => Enum.TryParse<GameStates>(name, ignoreCase: true, out var state)
        ? state
        : throw new ArgumentException($"state {name} not valid");

    private static IEnumerator Tell(IEnumerator wait, string news)
    {
        yield return wait;
        EngineLog.Info(news);
    }
}
