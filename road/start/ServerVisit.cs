using Zell.Clankers.Matches;
using Zell.Clankers.Presentation;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Content;
using Zell.Engine.Loop;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Plays at a server, one match after the other. While there is no match to see, a card tells what goes on.</summary>
internal sealed class ServerVisit : IDisposable
{
    private readonly Runtime runtime = Runtime.Current;
    private readonly MatchSetup setup;
    private LoadOperation<SceneObject>? card;
    private string? news;

    public ServerVisit(MatchSetup setup)
    {
        this.setup = setup;
        Tell($"Calling {setup.Network.DesiredClientEndPoint} …");
        Match = Join();
        runtime.Loop.Append(FramePhase.Update, typeof(ServerVisit), Update);
    }

    /// <summary>Whether there is no match any more, and none to come. The card says why.</summary>
    public bool HasFailed { get; private set; }

    public LevelHalcyonRunner Match { get; private set; }

    public void Dispose()
    {
        runtime.Loop.Remove(FramePhase.Update, Update);
        Match.Dispose();
        card?.Release();
    }

    private void Update()
    {
        if (news is not null)
        {
            Tell(news);
            news = null;
            if (!HasFailed)
            {
                Match = Join();
            }
        }
        else if (HasFailed)
        {
            return;
        }
        else if (Match.HasFailed || Match.WhyServerIsLost is not null)
        {
            LeaveMatch();
        }
        else if (Match.LocalPlayer is not null)
        {
            card?.Release();
            card = null;
        }
    }

    /// <summary>
    /// A match that came to its end is followed by the next one; anything else ends the visit. The card waits for the next frame,
    /// or it would go with the match's scenes.
    /// </summary>
    private void LeaveMatch()
    {
        var mode = Match.ClientSession!.GetSessionState<GamemodeSimulationState>();
        var isOver = mode is { CurrentGamemodeState: GamemodeState.Outro or GamemodeState.Exit };
        HasFailed = Match.HasFailed || !isOver;
        news = !HasFailed ? "The next match begins …" : Match.WhyServerIsLost ?? "Something is missing without which the match can't go on.";
        Match.Dispose();
    }

    private LevelHalcyonRunner Join()
    {
        var next = setup.CreateRunner(MatchPicture.Of(setup));
        next.Initialize();
        return next;
    }

    private void Tell(string text)
    {
        card ??= runtime.Content.Instantiate("objects/screens/calling");
        card.Now().GetInChildren<Label>()!.Text = text;
    }
}
