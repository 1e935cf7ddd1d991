using System.Numerics;
using Zell.Clankers.Bots;
using Zell.Clankers.Matches;
using Zell.Clankers.Simulation;
using Zell.Clankers.Tests.Session;
using Zell.Engine;
using Zell.Engine.Entities;
using Zell.Engine.Maths;
using Zell.Engine.Physics;
using Zell.Halcyon.Session;
using Task = Zell.Clankers.Bots.Task;

namespace Zell.Clankers.Tests.Bots;

/// <summary>A bot that does what a test says.</summary>
public sealed class ScriptedBotTests() : SessionFixture(SimulationSystemOrder.All)
{
    [Fact]
    public void ABotDoesWhatItsScriptSaysAndTellsHowEachTaskEnded()
    {
        var brain = Join();
        Task[] script =
        [
            TaskUtils.CreateWaitTask(0.5f),
            TaskUtils.CreateTeleportTask(new Vector3(-10, 0, 5), Vector3.UnitX, 0),
            TaskUtils.CreateNavigateTask(new Vector3(12, 0, -6), 3, 20),
            TaskUtils.CreateFollowPathTask(new VertexPath(new(12, 0, -6), new(0, 0, -6), new(0, 0, 6)), 3, 20),
            TaskUtils.CreateNavigateTask(new Vector3(12, 0, -6), 3, 0.3f),
            TaskUtils.CreateCollectTask(Entity.Null, 3, 20),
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
                ActionStatus.Aborted, ActionStatus.Failed, ActionStatus.Failed,
            ],
            script.Select(task => task.status));

        // With nothing left to do it lets go of everything.
        RunFrame(1 / 30f);
        Assert.Equal((0, 0, false), (brain.Agent.playerInput.Throttle, brain.Agent.playerInput.Steering, brain.Agent.playerInput.Gadget));
        Assert.Empty(Errors);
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

    private BrainForAutomatedTesting Join()
    {
        Session.SetFixedDeltaTime(1 / 30f);
        var setup = new MatchSetup().Choose("playground");
        setup.AddSimulationStatesTo(Session);
        setup.AddBotsTo(Session).OwnProfile = Runtime.Current.Content.Load<AgentProfile>("data/bots/testing").Now();
        var bot = new HcPlayerArchetype();
        bot.AddPlayerStateFactory(setup.CreateBot);
        Session.RegisterPlayerArchetype("Bot", bot);
        LevelHalcyonRunner.CreatePlayer(Session, "Bot", 0);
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

    private Vector3 PlaceOf(Agent agent) => Entities.Read<Translation>(agent.TargetEntity).Value;

    private sealed class Always : DecisionFactorExecutor
    {
        public override float Score(DecisionContext context) => context.decisionFactor.responseCurve.Evaluate(0);
    }
}
