using Zell.Clankers.Presentation;
using Zell.Engine.Canvas;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>A team in the results.</summary>
public sealed class ResultsScreenTeamResultsView : Behaviour
{
    /// <summary>As many rows share the height at least, so that few don't become giants.</summary>
    private const int LeastRows = 3;

    public Label coinsText = null!;
    public Label teamText = null!;
    public Graphic head = null!;
    public SceneObject ownMark = null!;
    public SceneObject otherMark = null!;

    /// <summary>Stands above the players' wrecks.</summary>
    public SceneObject wrecksMark = null!;

    public List<ResultsScreenPlayerResultsView> players = [];

    public void SetTeam(TeamNotes team)
    {
        teamText.Text = team.IsOwn ? "Your team" : "Other team";
        head.Color = team.IsOwn ? Palette.Tangerine : Palette.Azure;
        ownMark.SetActive(team.IsOwn);
        otherMark.SetActive(!team.IsOwn);
        SetTotalTeamCoins(team.Coins);
        SetPlayersData(team.Players);
    }

    public void SetTotalTeamCoins(int amount) => coinsText.Text = Texts.Number(amount);

    public void SetPlayersData(IReadOnlyList<PlayerNotes> notes)
    {
        wrecksMark.SetActive(notes.Any(player => player.Wrecks is not null));
        var rows = Math.Max(LeastRows, notes.Count);
        for (var i = 0; i < players.Count; i++)
        {
            players[i].Owner.SetActive(i < notes.Count);
            if (i < notes.Count)
            {
                players[i].Show(notes[i], i, rows);
            }
        }
    }
}
