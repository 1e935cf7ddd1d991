using Orvane.Injection;
using Zell.Clankers.Bots;
using Zell.Clankers.Collections;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Matches;

/// <summary>
/// All that content has for a match. Whoever plays past the menus chooses here by the names of files: the command line, a test, a bench.
/// </summary>
[method: Inject]
public sealed class MatchSetup(
    LevelManager levels,
    GamemodeManager gamemodes,
    VehicleManager vehicles,
    PilotManager pilots,
    MultiplayerContext network,
    ILocalPersistenceManager player)
{
    /// <summary>For a program without contexts.</summary>
    public MatchSetup()
        : this(
            new LevelManager(Load<LevelManagerSettings>("data/match/levels")),
            new GamemodeManager(Load<GamemodeCollection>("data/match/gamemodes")),
            new VehicleManager(Load<VehicleManagerSettings>("data/match/vehicles")),
            new PilotManager(Load<PilotManagerSettings>("data/match/pilots")),
            MultiplayerContext.FromContent(),
            new GuestPersistenceManager())
    {
    }

    public LevelManager Levels => levels;

    public GamemodeManager Gamemodes => gamemodes;

    public VehicleManager Vehicles => vehicles;

    public PilotManager Pilots => pilots;

    public MultiplayerContext Network => network;

    public ILocalPersistenceManager Player => player;

    /// <summary>Says what is played next.</summary>
    /// <param name="level">The name of its file.</param>
    /// <param name="vehicle">The name of its file; or several, with commas between them: after a loss any of them may come back.</param>
    /// <param name="drivers">How many bots play along where nobody else can.</param>
    /// <exception cref="ContentException">There is no such level or vehicle.</exception>
    public MatchSetup Choose(string level, string vehicle = "buggy", int drivers = 0)
    {
        var levelDefinition = Find("level", level, Levels.GetContentNamesList().Select(name => Levels.GetLevelDefinition(name)!));
        Levels.LevelToPlay = levelDefinition.levelName;
        Levels.NumOfSingleplayerBots = drivers;
        Gamemodes.DesiredGamemodeId = Gamemodes.GetGamemodeIndex(levelDefinition.gamemodeStates[0].mode);
        var chosen = vehicle.Split(',').Select(name => Find("vehicle", name, Vehicles.Vehicles)).ToList();
        Vehicles.VehicleToPlay = chosen[0].vehicleName;
        chosen.ForEach(one => Vehicles.AddChoice(one, level: 0));
        Pilots.SelectedPilot = Pilots.GetPilotNameList()[0];
        return this;
    }

    public LevelHalcyonRunner CreateRunner(IMatchPicture? picture = null) =>
        new(Player, Levels, Network, Gamemodes, Vehicles, picture ?? new NoPicture());

    /// <summary>Gives a session the rules of the chosen match, without its players.</summary>
    public void AddSimulationStatesTo(IHcSession session) => LevelHalcyonRunner.CreateAndAddSimulationStatesToSession(
        session, Levels, Levels.GetLevelIndex(Levels.LevelToPlay, -1), Gamemodes.GetGamemodeConfiguration(Gamemodes.DesiredGamemodeId), Vehicles);

    /// <summary>Lets bots play in a session.</summary>
    public AISessionState AddBotsTo(IHcSession session)
    {
        var state = Levels.GetAIStateFromLevel(Levels.LevelToPlay);
        session.AddSessionState(state);
        return state;
    }

    /// <summary>A bot who plays for a player.</summary>
    public AIPlayerState CreateBot() => CreateBot(null);

    /// <param name="profile">How good it is; as good as the match's others, if null.</param>
    public AIPlayerState CreateBot(AgentProfile? profile) => new(Levels.GetLevelCommonDefinition().aiPlayerPrefab, profile: profile);

    private static T Load<T>(string key)
        where T : class => Runtime.Current.Content.Load<T>(key).Now();

    private static T Find<T>(string kind, string name, IEnumerable<T> known)
        where T : DataAsset => known.FirstOrDefault(asset => asset.Name == name)
        ?? throw new ContentException($"There is no {kind} '{name}'. There are {string.Join(", ", known.Select(asset => asset.Name))}.");
}
