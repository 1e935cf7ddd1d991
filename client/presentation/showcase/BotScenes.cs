using Zell.Clankers.Bots;
using Zell.Clankers.Matches;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>A match that bots play, with what they think.</summary>
public static class BotScenes
{
    /// <summary>Lets <see cref="Showcase"/> know it.</summary>
    public static void Register() => Showcase.Add("bots", Play);

    private static void Play()
    {
        var runtime = Runtime.Current;
        runtime.Content.Load<AgentProfile>("data/bots/medium").Now().brainProfile.enableLogging = true;
        var setup = new MatchSetup().Choose("coin-haul", drivers: 5);
        setup.Levels.RunWithAI = true;
        var match = setup.CreateRunner(MatchPicture.Of(setup));
        match.Initialize();
        runtime.Ending += match.Dispose;
        new SceneObject("Minds of bots").Add<BotMinds>().IsShown = true;
    }
}
