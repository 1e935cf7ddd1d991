using Orvane.Core;
using Orvane.Flow;
using Zell.CrashAnalytics;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Brings the program from its first scene, which lists the steps of the start, to its first screen.</summary>
public sealed class StartUp
{
    private readonly StateMachineLoader? flow;
    private bool hasFailed;

    /// <param name="runtime">The engine to start the program on.</param>
    /// <param name="firstScene">The scene with a <see cref="Bootstrapper"/> and, switched off, a <see cref="StateMachineLoader"/>.</param>
    public StartUp(Runtime runtime, string firstScene = "scenes/start")
    {
        Bootstrapper.OnInitialized += ShowFirstScreen;
        Bootstrapper.OnInitializationError += () => hasFailed = true;
        new SceneObject("Main").Add<MainContext>();
        try
        {
            var scene = runtime.Content.LoadScene(firstScene).Now();
            flow = scene.Roots.Select(root => root.Get<StateMachineLoader>()).FirstOrDefault(loader => loader is not null)
                ?? throw new ContentException($"'{firstScene}' has no StateMachineLoader.");
        }
        catch (ContentException exception)
        {
            EngineLog.Error($"The program can't start: {exception.Message}");
            hasFailed = true;
        }

        if (Bootstrapper.IsInitialized)
        {
            ShowFirstScreen();
        }
    }

    /// <summary>Whether the program can't start; the log says why.</summary>
    public bool HasFailed => hasFailed || flow is { HasFailed: true } || HasCrashed;

    /// <summary>Whether the program has to end, as nobody caught an exception. A match is played to its result first.</summary>
    public bool HasCrashed => CrashReporter is { HasCrashed: true } && IsInMenu;

    /// <summary>Whether the player has left the last screen.</summary>
    public bool HasEnded => flow is { RootState: not null, HasFinished: true };

    private static CrashReporter? CrashReporter => Bootstrapper.Instance?.GetInitializer<CrashReporterInitializer>()?.CrashReporter;

    /// <summary>Also while there is no menu yet.</summary>
    private bool IsInMenu => flow?.RootState is not { } root
        || new StateMachineHierarchy(root).FindState("Menu") is not { State.CurrentStatus: not StateStatus.Active };

    private void ShowFirstScreen() => flow?.Owner.SetActive(true);
}
