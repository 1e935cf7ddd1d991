using System.Collections;
using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Clankers.Ui;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Road;

/// <summary>Shows a screen without the state that leads it, and goes through what it can look like, again and again.</summary>
internal sealed class ScreenScript : Behaviour
{
    private InjectionContainer container = null!;

    /// <summary>Whether the states follow each other by themselves; else the first one stays.</summary>
    private const float SecondsPerState = 4;

    private readonly WaitSeconds pause = new(SecondsPerState);

    public IReadOnlyList<Action<ScreenScript>> States { get; set; } = [];

    public T Find<T>()
        where T : class => container.Resolve<T>();

    /// <summary>Opens the stage of the screens and, in front of it, one of them.</summary>
    public static void Open(string? screen, params Action<ScreenScript>[] states)
    {
        new SceneObject("Program").Add<ShownContext>();
        Runtime.Current.Content.LoadScene("scenes/meta").Now();
        var script = new SceneObject("Script").Add<ScreenScript>();
        script.States = states;
        script.container = ContextRoot.GetContainerByIdentifier(ContextId.Meta);
        if (screen is not null)
        {
            script.Screen = Runtime.Current.Content.Instantiate(screen).Now();
        }
    }

    /// <summary>What stands in front of the stage.</summary>
    public SceneObject Screen { get; private set; } = null!;

    public void Run(IEnumerator steps) => StartRoutine(steps);

    protected override void OnStart() => StartRoutine(ShowAll());

    private IEnumerator ShowAll()
    {
        yield return null;
        for (var i = 0; ; i = (i + 1) % States.Count)
        {
            States[i](this);
            yield return pause;
        }
    }
}
