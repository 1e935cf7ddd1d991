using Orvane.Core;
using Orvane.Flow;
using Zell.Engine;

namespace Zell.Clankers.App;

/// <summary>Brings the program from its first scene, which lists the steps of the start, to its first screen.</summary>
public sealed class StartUp
{
    private readonly StateMachineLoader flow;
    private bool hasFailed;

    public StartUp(Runtime runtime)
    {
        var scene = runtime.Content.LoadScene("scenes/start").Now();
        flow = scene.Roots.Select(root => root.Get<StateMachineLoader>()).First(loader => loader is not null)!;
        if (Bootstrapper.IsInitialized)
        {
            ShowFirstScreen();
            return;
        }

        Bootstrapper.OnInitialized += ShowFirstScreen;
        Bootstrapper.OnInitializationError += () => hasFailed = true;
    }

    /// <summary>Whether the program can't start; the log says why.</summary>
    public bool HasFailed => hasFailed;

    /// <summary>Whether the player has left the last screen.</summary>
    public bool HasEnded => flow is { RootState: not null, HasFinished: true };

    private void ShowFirstScreen() => flow.Owner.SetActive(true);
}
