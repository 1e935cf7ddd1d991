/*
 * Drives the program through a fixed list of console commands. The constructor only reads the
 * command line; StartHeadLessClientAutomationIfNeeded starts Run, which takes the lines in order,
 * waits until DebugMembers can execute each, and then waits for the routine it may return. The
 * waiting lines need the commands of GameFlowConsoleCommands to be registered. The time limit and
 * uncaught exceptions both lead to End, which names the line in current.
 */
using System.Collections;
using Orvane.Core;
using Zell.Clankers.Start;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Diagnostics;
using static Zell.Clankers.Start.BasicGameStateNotifier;

namespace Zell.Clankers.Automation;

/// <summary>
/// Plays by itself if the command line asks for it: through the lobby and the search for a match to its result. The program then ends
/// with 0, or with 1 once it gets no further.
/// </summary>
public sealed class HeadlessClientManager
{
    /// <summary>A match alone lasts 166.</summary>
    private const double LongestWait = 300;

    private static readonly string[] WarmUp = [WaitAny(GameStates.IdCard, GameStates.Lobby)];

    /// <summary>
    /// Each wait holds back the commands below it until its state is there. The last two waits are
    /// separate lines, so the search and the match each get a full LongestWait.
    /// </summary>
    private static readonly string[] Match =
    [
        WaitAny(GameStates.IdCard, GameStates.Lobby),
        "GoToLobby",
        Wait(GameStates.Lobby),
        "GoToDevsLobby",
        Wait(GameStates.DevsLobby),
        "RunWithAI True",
        "SelectClientMode MultiplayClient",
        "GoToLevel RoofTop",
        Wait(GameStates.MatchMakingMenu),
        "SelectVorazAreVudeSixPlayers",
        "FindMatch",
        Wait(GameStates.InGame),
        Wait(GameStates.MatchResults),
    ];

    private readonly IStaticLifecycleHub hub;
    private readonly Runtime runtime = Runtime.Current;
    /// <summary>
    /// Kept as a field because EndAtException runs outside Run and still has to report the line. It
    /// is empty until the first line starts.
    /// </summary>
    private string current = "";

    public HeadlessClientManager(CommandLineArguments commandLineArguments, IStaticLifecycleHub hub)
    {
        this.hub = hub;
        IsHeadlessClient = commandLineArguments.IsProvided(ArgumentNames.HeadlessClient);
        IsHeadlessClientWarmup = commandLineArguments.IsProvided(ArgumentNames.HeadlessClientWarmup);
        VantorCustomFolder = commandLineArguments.ExtractValue(ArgumentNames.VantorCustomFolder, "");
    }

    public bool IsHeadlessClient { get; }

    /// <summary>Only brings everything here that the first screen needs.</summary>
    public bool IsHeadlessClientWarmup { get; }

    /// <summary>Lets several clients on one machine keep accounts of their own.</summary>
    public string VantorCustomFolder { get; }

    public void StartHeadLessClientAutomationIfNeeded()
    {
        if (IsHeadlessClientWarmup || IsHeadlessClient)
        {
            EngineLog.Written += EndAtException;
            // Unhooks the handler with the end of this runtime, so that later log entries don't
            // reach it.
            runtime.Ending += () => EngineLog.Written -= EndAtException;
            // If both arguments are given, the warm-up wins.
            hub.StartStepRoutine(Run(IsHeadlessClientWarmup ? WarmUp : Match));
        }
    }

    /// <summary>
    /// Wait(GameStates.Lobby) gives "WaitUntilGameState Lobby", so the text must match the name of
    /// the console command.
    /// </summary>
    private static string Wait(GameStates state) => $"WaitUntilGameState {state}";

    private static string WaitAny(GameStates one, GameStates other) => $"WaitUntilAnyGameState {one} {other}";

    private IEnumerator Run(string[] script)
    {
        foreach (var line in script)
        {
            current = line;
            EngineLog.Info($"Headless client: {line}");
            // Taken once per line, so waiting for the command and running it share one limit: 100
            // seconds spent on the first leave 200 for the second.
            var started = runtime.Time.RealTimeSinceStart;

            // A screen may tell that it is there a moment before it listens.
            while (!DebugMembers.Current.CanExecute(line))
            {
                if (HasWaitedTooLong(started))
                {
                    // The program is already ending with 1; going on would reach the plain End at
                    // the bottom.
                    yield break;
                }

                yield return null;
            }

            // A command that returns no routine counts as done once Execute returns.
            if (DebugMembers.Current.Execute(line) is IEnumerator steps)
            {
                // Started as a routine of its own and polled, so that the time limit can be
                // checked while it runs.
                var running = runtime.Routines.Start(steps);
                while (running.IsRunning)
                {
                    if (HasWaitedTooLong(started))
                    {
                        yield break;
                    }

                    yield return null;
                }
            }
        }

        EngineLog.Info("Headless client: done.");
        runtime.End();
    }

    /// <summary>
    /// More than a question: at 300 or above it also ends the program with 1, so the caller must
    /// stop when it gets true.
    /// </summary>
    private bool HasWaitedTooLong(double started)
    {
        if (runtime.Time.RealTimeSinceStart - started < LongestWait)
        {
            return false;
        }

        End("nothing happened for too long");
        return true;
    }

    private void EndAtException(LogEntry entry)
    {
        if (entry.IsUncaught)
        {
            End("an exception that nobody caught");
        }
    }

    private void End(string reason)
    {
        EngineLog.Error($"Headless client: stopped at '{current}' by {reason}.");
        runtime.End(1);
    }

    public static class ArgumentNames
    {
        public static string HeadlessClient => "-headlessClient";

        public static string HeadlessClientWarmup => "-headlessClientWarmup";

        public static string VantorCustomFolder => "-vantorCustomFolder";
    }
}
