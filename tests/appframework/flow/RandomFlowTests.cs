/*
 * Builds 1000 random trees of State objects and drives them by hand, without a loader, to check
 * rules that must hold however the signals cross. A frame is Stir, which picks who may finish
 * loading and sends signals, then UpdateTransitions, then Update. Create and Stir share random,
 * states and ready. The seed fixes the draws, so the seed in a failure message is enough to repeat
 * the case.
 */
using Orvane.Flow;

namespace Zell.Clankers.Tests.Flow;

/// <summary>Machines with random states and links, whose logic sends whatever it can: signals cross in every way there is.</summary>
public sealed class RandomFlowTests
{
    private const int NoisyFrames = 40;

    private static readonly List<PortDescription> Ports = [new() { Id = 0, Name = "A" }, new() { Id = 1, Name = "B" }];

    private readonly StateMachineContext context = new(null, null);
    private readonly List<(State State, State? Parent)> states = [];
    private readonly HashSet<State> ready = [];
    private Random random = new(0);

    [Fact]
    public void WhoeverIsActiveHasAnActiveParentAndNothingStaysHalfLoaded()
    {
        for (var seed = 0; seed < 1000; seed++)
        {
            random = new Random(seed);
            states.Clear();
            var top = Create(null, depth: 0);
            top.IssueStateDirective(State.Directive.SignalIn, 0);
            // The last ten frames are quiet: nobody sends and every load may end, so no state may
            // still be loading afterwards.
            for (var frame = 0; frame < NoisyFrames + 10; frame++)
            {
                Stir(isNoisy: frame < NoisyFrames);
                top.UpdateTransitions();
                Assert.All(states, state => Assert.True(IsSound(state.State, state.Parent), $"{state.State.CurrentStatus} in seed {seed}"));
                top.Update();
            }

            Assert.All(states, state => Assert.True(state.State.CurrentStatus != StateStatus.Loading, $"seed {seed}"));
            // The -1 stands for no output port. A single round must unload the whole tree,
            // children included.
            top.IssueStateDirective(State.Directive.Exit, -1);
            top.UpdateTransitions();
            Assert.All(states, state => Assert.True(state.State.CurrentStatus == StateStatus.Unloaded, $"seed {seed}"));
        }
    }

    /// <summary>
    /// An active state needs an active parent; a state that isn't active, or has no parent, passes.
    /// </summary>
    private static bool IsSound(State state, State? parent) =>
        state.CurrentStatus != StateStatus.Active || parent is null || parent.CurrentStatus == StateStatus.Active;

    private void Stir(bool isNoisy)
    {
        ready.Clear();
        foreach (var (state, _) in states)
        {
            if (!isNoisy || random.Next(3) == 0)
            {
                ready.Add(state);
            }

            if (isNoisy && random.Next(4) == 0)
            {
                state.SendSignal(random.Next(2));
            }
        }
    }

    private State Create(State? parent, int depth)
    {
        var isSlow = random.Next(3) == 0;
        State state = null!;
        // The constructor needs the content before the state exists, so the lambda reads the
        // variable later, when it has been set.
        var content = new SlowLoadable(() => !isSlow || ready.Contains(state));
        state = new State("state", 2, 2, random.Next(3) == 0, content, context, parent) { InputPorts = Ports, OutputPorts = Ports };
        states.Add((state, parent));
        // States at depth 3 get no children, so a tree has at most 1 + 3 + 9 + 27 = 40 states.
        // ToList creates the children once; without it each enumeration would create new ones.
        var children = Enumerable.Range(0, depth < 3 ? random.Next(4) : 0).Select(_ => Create(state, depth + 1)).ToList();
        children.ForEach(state.AddChild);
        foreach (var child in children)
        {
            state.LinkChildToInPoint(child, random.Next(2), random.Next(2), LinkType.Transition);
            for (var links = random.Next(5); links > 0; links--)
            {
                var (port, type) = (random.Next(2), (LinkType)random.Next(2));
                if (random.Next(4) == 0)
                {
                    state.LinkChildToOutPoint(child, random.Next(2), port, type);
                }
                else
                {
                    // The target may be the child itself. Any sibling can be drawn, so linking has
                    // to wait until all of them exist.
                    state.LinkChildToChild(child, port, children[random.Next(children.Count)], random.Next(2), type);
                }
            }
        }

        return state;
    }
}
