using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Bench.Matches;

/// <summary>A whole match of bots, without a picture and as fast as it goes.</summary>
internal sealed class MatchWorld : IDisposable
{
    private const string FirstDriverArchetype = "First driver";
    private const string DriverArchetype = "Driver";

    private readonly Runtime runtime = new();

    /// <param name="level">Where it is played.</param>
    /// <param name="seed">Says where coins appear, and how bots decide.</param>
    /// <param name="vehicles">
    /// The kind of each driver's vehicle; after the last kind comes the first again. The drivers join the two teams in turn.
    /// </param>
    public MatchWorld(string level, uint seed, params ReadOnlySpan<int> vehicles)
        : this(level, seed, setup => setup.CreateBot(), vehicles)
    {
    }

    /// <param name="level">Where it is played.</param>
    /// <param name="seed">Says where coins appear, and how bots decide.</param>
    /// <param name="createFirstDriver">Who drives the first vehicle, in place of a bot like the others.</param>
    /// <param name="vehicles">The kind of each driver's vehicle.</param>
    public MatchWorld(string level, uint seed, Func<MatchSetup, IHcPlayerState> createFirstDriver, params ReadOnlySpan<int> vehicles)
    {
        Session.Initialise("Match");
        Setup.Choose(level).AddSimulationStatesTo(Session);
        Session.QueueWorldModifier((_, context) => context.GetSystemNoRefCount<CoinSpawnSystem>()?.Seed(seed));
        Setup.AddBotsTo(Session).Seed = seed;

        Register(FirstDriverArchetype, () => createFirstDriver(Setup));
        Register(DriverArchetype, Setup.CreateBot);
        var types = Setup.Vehicles.GetAllVehicleIdsForLevel(0);
        for (var index = 0; index < vehicles.Length; index++)
        {
            var archetype = index == 0 ? FirstDriverArchetype : DriverArchetype;
            var player = LevelHalcyonRunner.CreatePlayer(Session, archetype, types[vehicles[index] % types.Count]);
            FirstDriver = index == 0 ? Session.GetPlayerId(player) : FirstDriver;
        }
    }

    public MatchSetup Setup { get; } = new();

    public HcSession Session { get; } = new(SimulationSystemOrder.All);

    public EntityManager Entities => Session.EntityManager;

    public GamemodeState State => Session.GetSessionState<GamemodeSimulationState>()!.CurrentGamemodeState;

    /// <summary>A player's id.</summary>
    public int FirstDriver { get; }

    public uint Tick => Session.GetTimeComponent().simulationTick;

    public void Step() => runtime.RunFrame(runtime.Time.FixedDeltaTime);

    public void Dispose()
    {
        Session.Dispose();
        runtime.Dispose();
    }

    private void Register(string archetype, Func<IHcPlayerState> createDriver)
    {
        var driver = new HcPlayerArchetype();
        driver.AddPlayerStateFactory(createDriver);
        Session.RegisterPlayerArchetype(archetype, driver);
    }
}
