using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;
using static Zell.Clankers.Simulation.TeamComponent;

namespace Zell.Clankers.Ui;

/// <summary>The name above a vehicle. Its look tells whose side the vehicle is on.</summary>
public sealed class UIPlayerName : Behaviour
{
    public Label playerNameText = null!;

    public Color NeutralColor = Color.White;

    public Color LocalColor = new(0, 0, 1);

    public Color OpponentColor = new(1, 0, 0);

    public SceneObject LocalBackgroundRoot = null!;

    public SceneObject OpponentBackgroundRoot = null!;

    public CanvasGroup group = null!;

    private Team currentObserverTeam;
    private Team currentPlayerTeam;

    /// <summary>In pixels, as it was drawn last.</summary>
    public float Width => (LocalBackgroundRoot.IsActive ? LocalBackgroundRoot : OpponentBackgroundRoot).Get<NameTagSurface>() is { } surface
        ? surface.Width * surface.Transform.WorldScale.X
        : 0;

    public void SetName(string name) => playerNameText.Text = name;

    /// <summary>Who belongs to no team sees team A as his own.</summary>
    public void UpdateTeamColor(Team observerTeam, Team playerTeam)
    {
        if (observerTeam == currentObserverTeam && playerTeam == currentPlayerTeam)
        {
            return;
        }

        (currentObserverTeam, currentPlayerTeam) = (observerTeam, playerTeam);
        var isOwn = playerTeam == (observerTeam == Team.None ? Team.TeamA : observerTeam);
        var isOther = !isOwn && playerTeam != Team.None;
        playerNameText.Color = isOwn ? LocalColor : isOther ? OpponentColor : NeutralColor;
        LocalBackgroundRoot.SetActive(!isOther);
        OpponentBackgroundRoot.SetActive(isOther);
    }

    protected override void OnAwake() => playerNameText.Color = NeutralColor;
}
