using Orvane.Flow;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Flow;

/// <summary>Runs a flow machine.</summary>
public abstract class FlowFixture : IDisposable
{
    private readonly ErrorLog errors = new();

    protected Runtime Engine { get; } = new();

    protected List<string> Diary { get; } = [];

    protected StateMachineLoader Loader { get; private set; } = null!;

    public void Dispose()
    {
        Engine.Dispose();
        errors.Dispose();
    }

    private protected void Start(FlowGraph graph, OrvaneSettings? settings = null, SceneObject? existing = null)
    {
        Loader = new SceneObject("flow").Add<StateMachineLoader>();
        Loader.RootStateReference = new StateDescriptionReference(graph.Description);
        Loader.Settings = settings;
        Loader.ExistingContextToUseForLoad = existing;
        RunFrames(3);
    }

    protected void RunFrames(int count)
    {
        for (var i = 0; i < count; i++)
        {
            Engine.RunFrame(1 / 60f);
        }
    }

    /// <summary>Has the logic of a state send a signal, and runs the frame that acts on it.</summary>
    protected void Send(string state, string port)
    {
        LogicOf(state).StateSendSignal(port);
        RunFrames(2);
    }

    /// <summary>The logic of a state that writes into the diary.</summary>
    protected StateLogic LogicOf(string state) => (StateLogic)Loader.RootState!.GetContextDynamicData(state)!;

    protected StateStatus StatusOf(string path) => new StateMachineHierarchy(Loader.RootState!).FindState(path)!.State.CurrentStatus;

    protected string TakeDiary()
    {
        var text = string.Join(", ", Diary);
        Diary.Clear();
        return text;
    }

    /// <summary>The errors so far. A test fails on those that it doesn't take.</summary>
    protected IReadOnlyList<string> TakeErrors() => errors.Take();
}
