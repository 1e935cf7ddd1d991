using System.Numerics;
using Zell.Clankers.Bots;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine;
using Zell.Engine.Content;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;
using Action = Zell.Clankers.Bots.Action;
using Task = Zell.Clankers.Bots.Task;

namespace Zell.Clankers.Tests.Bots;

/// <summary>A bot that does what a test says.</summary>
public sealed class ScriptedBotTests() : SessionFixture(SimulationSystemOrder.All)
{
    [Fact]
    public void ABotDoesWhatItsScriptSaysAndTellsHowEachTaskEnded()
    {
        var brain = Join("playground", 0);
        Task[] script =
        [
            TaskUtils.CreateWaitTask(0.5f),
            TaskUtils.CreateTeleportTask(new Vector3(-10, 0, 5), Vector3.UnitX, 0),
            TaskUtils.CreateNavigateTask(new Vector3(12, 0, -6), 3, 20),
            TaskUtils.CreateFollowPathTask(new VertexPath(new(12, 0, -6), new(0, 0, -6), new(0, 0, 6)), 3, 20),
            TaskUtils.CreateNavigateTask(new Vector3(12, 0, -6), 3, 0.3f),
            TaskUtils.CreateCollectTask(Entity.Null, 3, 20),
            TaskUtils.CreateNavigateTask(new Vector3(0, 50, 0), 3, 20),
            TaskUtils.CreateEvadeTask(Entity.Null, 3, 20),
            TaskUtils.CreateAttackTask(Entity.Null, 0),
        ];
        brain.ReplaceTasks(script);
        for (var step = 0; step < 1500 && brain.HasPendingTasks(); step++)
        {
            RunFrame(1 / 30f);
            if (script[2].status == ActionStatus.Pending && script[1].status == ActionStatus.Succeeded)
            {
                Assert.Equal(-10, PlaceOf(brain.Agent).X, 1.5f);
            }
        }

        RunFrame(1 / 30f);
        Assert.Equal(
            [
                ActionStatus.Succeeded, ActionStatus.Succeeded, ActionStatus.Succeeded, ActionStatus.Succeeded,
                ActionStatus.Aborted, ActionStatus.Failed, ActionStatus.Failed, ActionStatus.Failed, ActionStatus.Failed,
            ],
            script.Select(task => task.status));

        // With nothing left to do it lets go of everything.
        RunFrame(1 / 30f);
        Assert.Equal((0, 0, false), (brain.Agent.playerInput.Throttle, brain.Agent.playerInput.Steering, brain.Agent.playerInput.Gadget));
    }

    /// <summary>There and back by a long way round, for ever: also without a task for the gadget, and past one that has long been done.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void AScriptBeginsAnewOnceAllOfItIsDone(bool hasGadgetTask)
    {
        var brain = Join("playground", 0, loops: true);
        var (left, corner, right) = (new Vector3(4, 0, 6), new Vector3(0, 0, -8), new Vector3(-4, 0, 6));
        Task[] script =
        [
            TaskUtils.CreateFollowPathTask(new VertexPath(left, corner, right), 3, 20),
            TaskUtils.CreateFollowPathTask(new VertexPath(right, corner, left), 3, 20),
        ];
        brain.ReplaceTasks(hasGadgetTask ? [TaskUtils.CreateAttackTask(Entity.Null, 0), .. script] : script);
        var nearest = new List<float>();
        Task? last = null;
        for (var step = 0; step < 3000 && nearest.Count < 6; step++)
        {
            RunFrame(1 / 30f);
            if (brain.GetTask(TaskType.Navigation) is { } task && task != last)
            {
                nearest.Add(float.PositiveInfinity);
                last = task;
            }

            nearest[^1] = MathF.Min(nearest[^1], Vector3.Distance(PlaceOf(brain.Agent), corner));
        }

        // The first one begins where the bot happens to be, and the last one has only begun.
        Assert.Equal(6, nearest.Count);
        Assert.All(nearest[1..^1], distance => Assert.InRange(distance, 0, 5));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void EachKindOfVehicleGetsToAllCoinsAndZones(int kind)
    {
        const int seconds = 25;
        var brain = Join("coin-haul", kind);
        Vector3[] places = [.. PlacesOf<CoinSpawnPointComponent>(), .. PlacesOf<CollectableDropZoneComponent>()];
        Task[] script = [.. places.Select(place => TaskUtils.CreateNavigateTask(place, 3, seconds))];
        brain.ReplaceTasks(script);
        for (var step = 0; step < places.Length * seconds * 30 && (brain.HasPendingTasks() || brain.IsRunningTask(TaskType.Navigation)); step++)
        {
            RunFrame(1 / 30f);
        }

        Assert.True(places.Length > 10);
        Assert.All(places.Zip(script), way => Assert.Equal(ActionStatus.Succeeded, way.Second.status));
    }

    [Fact]
    public void ABotFindsTheScriptOfItsLevel()
    {
        var task = JsonValue.Parse(
            """{ "action": "Navigate", "actionData": { "position": [0, 0, 4], "tolerance": 60, "timeOut": 9 } }"""u8.ToArray(), "script");
        var brain = Join("playground", 0, [new ObjectReader().Read<Task>(task)]);
        RunFrame(1 / 30f);
        RunFrame(1 / 30f);
        Assert.Same(brain, brain.Agent.Managers.TasksManager.brain);
        Assert.Equal([(Action.Navigate, ActionStatus.Succeeded)], brain.TasksList.Select(done => (done.action, done.status)));
    }

    [Theory]
    [InlineData(75.25f, "#0:00.00", "1:15.25")]
    [InlineData(75.25f, "#00:00", "01:15")]
    [InlineData(5.5f, "00.0", "05:5")]
    [InlineData(5.0625f, "#00.000", "05:062")]
    [InlineData(5.5f, "s", "error")]
    public void TimesAreWrittenAsAsked(float seconds, string format, string text) => Assert.Equal(text, TimerUtils.FloatToTime(seconds, format));

    [Fact]
    public void ADecisionIsExplainedWithEachOfItsFactors()
    {
        var factors = new LogDecisionFactorData[] { new("MyHealth", 0.5f), new("Timer", -1) };
        var decision = new LogEvent(TaskType.Navigation, 0, [new LogActionData(Action.Chase, 3, Entity.Null, 2, 1.5f, factors)]);
        Assert.Equal("Action: Chase [Score: 1.5]\n", decision.ToString(Color.Clear, LogEventFormat.Debugger));
        Assert.Equal(
            $"[AI]: Agent: 3 Action: Chase Target: {Entity.Null} [Score: 1.5 Weight: 2]\n"
                + "    - Factor: MyHealth [Score: 0.5]\n    - Factor: Timer [Score: -1]\n\n",
            decision.ToString(Color.Clear, LogEventFormat.Console));
        Assert.StartsWith("Action: <color=#FF7A2FFF>Chase</color> [", decision.ToString(Color.Hex(0xFF7A2F), LogEventFormat.Debugger));
    }

    [Fact]
    public void FactorsMultiplyAndTheirNumberIsMadeUpFor()
    {
        var half = new DecisionFactor { factor = new Always(), responseCurve = Curve.Constant(0.5f) };
        Assert.Equal(3, Score(3, 0));
        Assert.Equal(1, Score(2, 0, half));
        Assert.Equal(0.34375f, Score(1, 0, half, half));
        Assert.Equal(0.5f, Score(1, 0.6f, half, half));
        Assert.Equal(0.4f, Score(0.4f, 0.6f, half));

        static float Score(float bonus, float best, params DecisionFactor[] factors)
        {
            var candidate = new DecisionContext { actionDefinition = new ActionDefinition { decisionFactors = [.. factors] } };
            BrainForPlayerSimulation.ScoreAction(candidate, bonus, best);
            return candidate.score;
        }
    }

    /// <param name="level">The name of its file.</param>
    /// <param name="kind">The place of the bot's vehicle among all kinds.</param>
    /// <param name="levelTasks">What the level says; the bot does it only if there is something.</param>
    private BrainForAutomatedTesting Join(string level, int kind, Task[]? levelTasks = null, bool loops = false)
    {
        Session.SetFixedDeltaTime(1 / 30f);
        var setup = new MatchSetup().Choose(level);
        setup.AddSimulationStatesTo(Session);
        var profile = Runtime.Current.Content.Load<AgentProfile>("data/bots/testing").Now().Copy<AgentProfile>();
        profile.brainProfile = new BrainForAutomatedTestingProfile { injectTasksOnStartup = levelTasks is not null, loopTasks = loops };
        var bots = setup.AddBotsTo(Session);
        bots.OwnProfile = profile;
        bots.OnStateReadyCallback(state => state.GameManagers!.TasksManager.tasks.AddRange(levelTasks ?? []));
        var bot = new HcPlayerArchetype();
        bot.AddPlayerStateFactory(setup.CreateBot);
        Session.RegisterPlayerArchetype("Bot", bot);
        LevelHalcyonRunner.CreatePlayer(Session, "Bot", setup.Vehicles.GetAllVehicleIdsForLevel(0)[kind]);
        for (var step = 0; step < 300; step++)
        {
            RunFrame(1 / 30f);
            if (Runtime.Current.Scenes.FindFirst<Agent>()?.brain is BrainForAutomatedTesting brain)
            {
                return brain;
            }
        }

        throw new InvalidOperationException("No bot has come.");
    }

    private Vector3[] PlacesOf<T>()
        where T : struct, IComponent => [.. Entities.Query<T, Translation>().ToArray().Select(entity => Entities.Read<Translation>(entity).Value)];

    private Vector3 PlaceOf(Agent agent) => Entities.Read<Translation>(agent.TargetEntity).Value;

    private sealed class Always : DecisionFactorExecutor
    {
        public override float Score(DecisionContext context) => context.decisionFactor.responseCurve.Evaluate(0);
    }
}
