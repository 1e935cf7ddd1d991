using Zell.Engine;
using Zell.Engine.Diagnostics;
using Zell.Engine.Entities;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Tests.Session;

/// <summary>A running session in an engine of its own. Frames last a quarter of a second, and so do steps.</summary>
public abstract class SessionFixture : IDisposable
{
    protected const float Step = 0.25f;

    private readonly ErrorLog errors = new();
    private readonly Runtime runtime = new();

    protected SessionFixture(IReadOnlyList<Type>? systemOrder = null)
    {
        Session = new HcSession(systemOrder);
        runtime.Time.FixedDeltaTime = Step;
        EngineLog.WrittenOnThisThread += Log.Add;
        Session.Initialise("Test");
    }

    protected HcSession Session { get; }

    protected List<LogEntry> Log { get; } = [];

    protected EntityManager Entities => Session.EntityManager;

    public void Dispose()
    {
        EngineLog.WrittenOnThisThread -= Log.Add;
        runtime.Dispose();
        errors.Dispose();
        GC.SuppressFinalize(this);
    }

    /// <summary>The errors so far. A test fails on those that it doesn't take.</summary>
    protected IReadOnlyList<string> TakeErrors() => errors.Take();

    protected void RunFrame(float deltaTime = Step) => runtime.RunFrame(deltaTime);

    /// <summary>What changes the world's systems. The frame loop would swallow what fails inside a queued change.</summary>
    protected IHcWorldModifyContext Context()
    {
        IHcWorldModifyContext? context = null;
        Session.QueueWorldModifier((_, given) => context = given);
        RunFrame(0);
        return context!;
    }
}
