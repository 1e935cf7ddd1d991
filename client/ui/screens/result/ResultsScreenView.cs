using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>How a match went, and the way into the next one.</summary>
public sealed class ResultsScreenView : ScreenView
{
    public CanvasRoot canvas = null!;
    public UIButton playButton = null!;
    public UIButton homeButton = null!;
    public SceneObject resultTitle = null!;
    public SceneObject panelRanking = null!;
    public Label winText = null!;
    public ResultsScreenTeamResultsView winningTeam = null!;
    public ResultsScreenTeamResultsView loosingTeam = null!;
    public PilotMetaView pilotMetaView = null!;
    public VehicleMetaView vehicleMetaView = null!;

    /// <summary>Says that the result and its reward are still to come.</summary>
    public SceneObject notice = null!;

    // These stand elsewhere when there is no result.
    public Place keys = null!;
    public Place vehiclePlace = null!;
    public Place pilotPlace = null!;

    public Action? PlayEvent { get; set; }

    public Action? HomeEvent { get; set; }

    public void SetVisible(bool visible)
    {
        canvas.Enabled = visible;
        pilotMetaView.SetVisible(visible);
        vehicleMetaView.SetVisible(visible);
    }

    /// <summary>Leaves the vehicle, the pilot and the keys.</summary>
    /// <param name="isLate">Whether there will be a result.</param>
    public void HideMatchResults(bool isLate = false)
    {
        notice.SetActive(isLate);
        resultTitle.SetActive(false);
        HideRanking();
        keys.MoveTo("C-264 B-112 528 112");
        vehiclePlace.MoveTo("C+110 B-196 0 0", tall: "C+80 B-560 0 0");
        pilotPlace.MoveTo("C-110 B-160 0 0", tall: "C-190 B-520 0 0");
    }

    public void HideRanking() => panelRanking.SetActive(false);

    public void SetWinLoseDrawText(GamemodeResult result)
    {
        winText.Text = result switch
        {
            GamemodeResult.Win => "VICTORY",
            GamemodeResult.Lose => "DEFEAT",
            GamemodeResult.Draw => "DRAW",
            GamemodeResult.None => "",
            _ => winText.Text,
        };
        (winText as OutcomeSticker)?.Show(result);
    }

    public void SetWinningTeamData(TeamNotes team) => winningTeam.SetTeam(team);

    public void SetLoosingTeamData(TeamNotes team) => loosingTeam.SetTeam(team);

    /// <summary>The pilot takes the result to heart.</summary>
    public void AddPilot(LoadOperation<SceneObject> handle, GamemodeResult result) => pilotMetaView.AddPilot(handle, () =>
    {
        if (result == GamemodeResult.Win)
        {
            pilotMetaView.PlayWin();
        }
        else if (result == GamemodeResult.Lose)
        {
            pilotMetaView.PlayLose();
        }
    });

    public void AddVehicle(LoadOperation<SceneObject> handle) => vehicleMetaView.AddVehicle(handle);

    protected override void OnStart()
    {
        CheckRequiredAttributes();
        playButton.Clicked += () => PlayEvent?.Invoke();
        homeButton.Clicked += () => HomeEvent?.Invoke();
    }
}
