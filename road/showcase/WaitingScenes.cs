using Zell.Clankers.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Quality;
using Zell.Clankers.Services;
using Zell.Clankers.Simulation;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>What players see while they wait or can't go on, and the lobby of developers.</summary>
internal static class WaitingScenes
{
    private const float SecondsPerState = 4;

    public static void Register()
    {
        Showcase.Add("start", ShowStart);
        Showcase.Add("search", ShowSearch);
        Showcase.Add("popups", ShowPopups);
        Showcase.Add("developers", ShowDevelopers);
    }

    private static void ShowStart()
    {
        var views = Runtime.Current.Content.Instantiate("objects/screens/start").Now();
        views.GetInChildren<UITransitionView>()!.canvas!.SetActive(false);
        views.Get<ProfileManagerBreadcrumbs>()!.Enabled = false;
        var screen = new StartScreen(views);
        screen.ShowProgress(new StagedProgress());
        Actors.Repeat(SecondsPerState, () => screen.ShowProblems(null), delay: SecondsPerState);
    }

    private static void ShowSearch()
    {
        new SceneObject("Program").Add<ShownContext>();
        PreGameMatchView? view = null;
        Actors.Repeat(2 * SecondsPerState, () =>
        {
            view?.Owner.Parent!.Destroy();
            view = Runtime.Current.Content.Instantiate("objects/screens/search").Now().GetInChildren<PreGameMatchView>()!;
            view.SetGameModeTitle("Coin Haul");
            view.SetGameImage(GamemodeIdentifier.VorazAreVude);
            view.SetTimer("119 sec. elapsed");
        });
        Actors.Repeat(
            2 * SecondsPerState,
            () =>
            {
                view!.HideCancelButton();
                view.HideTimer();
                view.SetProgressText("6");
            },
            delay: SecondsPerState);
    }

    private static void ShowPopups()
    {
        ScreenScript.Open(
            "objects/screens/connection-problems",
            script => Show(script, MetaErrorType.GENERIC_CONNECTION_ERROR),
            script => Show(script, MetaErrorType.MAINTENANCE));

        // There is no backend to watch.
        Runtime.Current.Scenes.FindFirst<ConnectionManager>()!.view = null;

        static void Show(ScreenScript script, MetaErrorType problem)
        {
            ScreenScenes.ShowUsualLobby(script);
            script.Screen.Get<MetaErrorPopupView>()!.ShowMessage(problem);
        }
    }

    private static void ShowDevelopers()
    {
        new SceneObject("Program").Add<ShownContext>();
        Runtime.Current.Content.LoadScene("scenes/developer").Now();
        var scenes = Runtime.Current.Scenes;
        scenes.FindFirst<LevelListView>()!.PopulateToggleList();
        scenes.FindFirst<VehicleListView>()!.PopulateToggleList();
        scenes.FindFirst<PilotListView>()!.PopulateToggleList();
        scenes.FindFirst<GamemodeListView>()!.PopulateToggleList();
    }

    private sealed class StagedProgress : IDownloadProgress
    {
        public float GetGlobalDownloadProgress() => (float)Runtime.Current.Time.Now / SecondsPerState % 1;
    }
}
