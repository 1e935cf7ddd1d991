/*
 * Picks a bot's next move by scoring. For each task type in turn it lists what the bot could do
 * and to whom, multiplies the factors of each candidate into a score, sorts them and starts a task
 * for one of the best. Both types share one candidate list and its pool, so each pass must finish
 * before the next begins. A running task is left alone until the profile lets it be reconsidered,
 * and then goes on if the same action and target win again.
 */
using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Engine.Maths;

namespace Zell.Clankers.Bots;

/// <summary>Plays like a person: it weighs everything that it could do, and does what it likes best.</summary>
public sealed class BrainForPlayerSimulation(Agent agent, BrainForPlayerSimulationProfile profile) : Brain(agent)
{
    private const float RoamingTolerance = 10;
    private const float ChaseTolerance = 5;
    private const float PlacementDistance = 100;

    /// <summary>
    /// Descending, so index 0 is the best. List.Sort isn't stable: equal scores may come out in
    /// either order.
    /// </summary>
    private static readonly Comparison<DecisionContext> BestFirst = (a, b) => b.score.CompareTo(a.score);

    private readonly List<DecisionContext> actionCandidates = [];
    /// <summary>
    /// Twenty to start with; AddCandidate makes more when it runs dry, and those are kept for later
    /// decisions too.
    /// </summary>
    private readonly Stack<DecisionContext> actionCandidatesPool = new(Enumerable.Range(0, 20).Select(_ => new DecisionContext()));

    /// <summary>One for each type, used again and again: deciding costs no memory.</summary>
    private readonly Task[] tasks = [new(), new()];

    private List<ActionDefinition> Actions => Agent.profile!.actionsProfile.actionsList;

    protected override void Decide()
    {
        var own = Agent.traits.vehicleTrait;
        // A bot that is stunned, wrecked or outside play drops both tasks, so it chooses afresh
        // once it can act again.
        if (Agent.traitsSystem!.GameModeTrait.state != GamemodeState.Playing || own.stunned || own.health <= 0)
        {
            CompleteAllTasks(ActionStatus.Aborted);
            return;
        }

        Decide(TaskType.Navigation);
        Decide(TaskType.Gadget);
    }

    private void Decide(TaskType type)
    {
        var group = TaskGroups[(int)type];
        // Counts up while a task runs too. With a taskUpdateTime of 1 and frames of 0.25 s, a
        // running task is weighed again in the fourth frame; without a running task this happens
        // in each update.
        group.lastUpdateDeltaTime += Agent.DeltaTime;
        if (IsRunningTask(type) && (!profile.allowTaskUpdates || group.lastUpdateDeltaTime < profile.taskUpdateTime))
        {
            return;
        }

        group.lastUpdateDeltaTime = 0;
        UpdateActionCandidates(type);
        UpdateActionScores(group.task);
        // Nothing scored above 0: a task that is running simply goes on.
        if (actionCandidates.Count == 0)
        {
            return;
        }

        // At 1 or less the best is taken without drawing a random number; at 3 with two candidates
        // left, the draw is between those two.
        var best = Math.Min(profile.selectRandomActionAmongBest, actionCandidates.Count);
        var choice = best > 1 ? Agent.NextRandom(best) : 0;
        Note(type, choice);
        var chosen = actionCandidates[choice];
        var action = chosen.actionDefinition.executor.action;
        // Same action on the same target: the running task keeps its executor, its position and
        // what is left of its time. For roaming, whose target is null, this means that the bot
        // doesn't pick a new place midway.
        if (group.task is { } task && task.action == action && task.actionData.target == chosen.target)
        {
            return;
        }

        // Built before the old task is ended, so that a failure here leaves that one running.
        if (TryBuildTask(chosen.actionDefinition, chosen.target, out var data))
        {
            // Must come before the reuse below: the old task is usually the very object that is
            // filled again, and its executor has to be told of the end before RunTask puts another
            // in its place.
            CompleteTask(type, ActionStatus.Aborted);
            var next = tasks[(int)type];
            (next.action, next.actionData, next.status) = (action, data, ActionStatus.Pending);
            group.task = next;
            RunTask(type);
        }
    }

    private void Note(TaskType type, int choice)
    {
        if (Log is not null)
        {
            // Describes the candidates at once, since the pooled objects are overwritten by the
            // next decision.
            Log.AddLogEvent(new LogEvent(type, choice, [.. actionCandidates.Select(candidate => candidate.Describe())]));
        }
    }

    private void UpdateActionCandidates(TaskType type)
    {
        // Candidates of the last decision, of either type, go back to the pool only now; clearing
        // the list first would lose them.
        foreach (var candidate in actionCandidates)
        {
            actionCandidatesPool.Push(candidate);
        }

        actionCandidates.Clear();
        var traits = Agent.traits;
        foreach (var definition in Actions)
        {
            if (TaskUtils.GetTaskType(definition.executor.action) != type)
            {
                continue;
            }

            switch (definition.executor.action)
            {
                case Action.Collect:
                    foreach (var coin in traits.collectableTraits)
                    {
                        if (!Agent.HasGivenUp(coin.entity))
                        {
                            AddCandidate(definition, coin.entity);
                        }
                    }

                    break;
                case Action.DropOff:
                    foreach (var zone in traits.dropZonesTraits)
                    {
                        AddCandidate(definition, zone.entity);
                    }

                    break;
                case Action.Chase:
                    foreach (var enemy in traits.enemiesTraits)
                    {
                        AddCandidate(definition, enemy.entity);
                    }

                    break;
                // Without a target there is no attack to weigh. With one, the default case below
                // takes the vehicle's current target.
                case Action.Attack when traits.vehicleTrait.target.IsNull:
                    break;
                default:
                    AddCandidate(definition, type == TaskType.Gadget ? traits.vehicleTrait.target : Entity.Null);
                    break;
            }
        }
    }

    private void AddCandidate(ActionDefinition definition, Entity target)
    {
        // The old factor scores stay in a reused candidate until ScoreAction clears them.
        var candidate = actionCandidatesPool.TryPop(out var unused) ? unused : new DecisionContext();
        (candidate.actionDefinition, candidate.target, candidate.agent, candidate.score) = (definition, target, Agent, 0);
        actionCandidates.Add(candidate);
    }

    private void UpdateActionScores(Task? current)
    {
        var best = 0f;
        foreach (var candidate in actionCandidates)
        {
            var definition = candidate.actionDefinition;
            var isCurrent = current is not null && current.action == definition.executor.action && current.actionData.target == candidate.target;
            // Momentum favours what the bot is doing already: a weight of 1 and a momentum of 0.2
            // multiply its factors by 1.2, so that near ties don't make it waver.
            ScoreAction(candidate, definition.weight + (isCurrent ? definition.momentum : 0), best);
            best = Scalar.Max(best, candidate.score);
        }

        actionCandidates.Sort(BestFirst);
        // Sorted best first, so whatever isn't above 0 sits at the end and can be taken off there.
        while (actionCandidates.Count > 0 && actionCandidates[^1].score <= 0)
        {
            actionCandidatesPool.Push(actionCandidates[^1]);
            actionCandidates.RemoveAt(actionCandidates.Count - 1);
        }
    }

    /// <summary>Multiplies what the factors say, and makes up for their number. It stops where others are better already.</summary>
    internal static void ScoreAction(DecisionContext candidate, float bonus, float best)
    {
        candidate.score = bonus;
        candidate.factorScores.Clear();
        var product = 1f;
        var factors = candidate.actionDefinition.decisionFactors;
        // A candidate cut short keeps its partial score, which is below the best so far, so it
        // still sorts behind that one.
        for (var count = 1; count <= factors.Count && candidate.score > 0 && candidate.score >= best; count++)
        {
            candidate.decisionFactor = factors[count - 1];
            var score = candidate.decisionFactor.Score(candidate);
            candidate.factorScores.Add(score);
            product *= Scalar.Saturate(score);
            // Each further factor shrinks the product, so part of the loss is given back. Two
            // factors of 0.5 with a bonus of 1 give 0.5 after the first, then 0.25 + 0.25 * 0.5 *
            // 0.75 = 0.34375 instead of 0.25.
            candidate.score = (product + (product * (1 - (1f / count)) * (1 - product))) * bonus;
        }
    }

    /// <summary>
    /// False only if no navigable place is found for roaming.
    /// </summary>
    private bool TryBuildTask(ActionDefinition definition, Entity target, out ActionData data)
    {
        data = new ActionData { target = target, timeOut = definition.timeOut };
        switch (definition.executor.action)
        {
            case Action.Navigate:
                // Spread around the origin of the level, not around the bot.
                var place = new Vector3(Agent.NextRandom(100) - 50, 0, Agent.NextRandom(150) - 75);
                data.tolerance = RoamingTolerance;
                return Agent.navigator!.TrySamplePositionOnNavmesh(place, PlacementDistance, out data.position);
            case Action.Collect:
                data.tolerance = Agent.Entities.Read<CollectableComponent>(target).collectionDistance;
                return true;
            case Action.DropOff:
                data.position = Agent.Entities.Read<Zell.Engine.Physics.Translation>(target).Value;
                data.tolerance = Agent.Entities.Read<CollectableDropZoneComponent>(target).collectionDistance;
                return true;
            case Action.Chase:
                data.tolerance = ChaseTolerance;
                return true;
            case Action.Attack:
                // Overrides the definition's time-out: 0 keeps Brain from ever ending the attack
                // by time, so it lasts until its executor finishes or another decision replaces
                // it.
                data.timeOut = 0;
                return true;
            default:
                // Other navigation actions do become candidates, so one in the profile's list
                // throws here as soon as it is chosen.
                throw new ArgumentOutOfRangeException(
                    nameof(definition), definition.executor.action, "invalid action for this type of brain");
        }
    }
}

public sealed class BrainForPlayerSimulationProfile : BrainProfile
{
    /// <summary>Whether the bot may change its mind while it does something.</summary>
    public bool allowTaskUpdates = true;

    /// <summary>The seconds after which it thinks again.</summary>
    public float taskUpdateTime = 1;

    /// <summary>It takes any of so many best actions.</summary>
    public int selectRandomActionAmongBest = 1;

    public override Brain CreateBrain(Agent agent) => new BrainForPlayerSimulation(agent, this);
}
