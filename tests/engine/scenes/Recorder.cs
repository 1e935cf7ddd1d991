using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Scenes;

/// <summary>Writes down every hook it gets.</summary>
public class Recorder : Behaviour
{
    [ThreadStatic]
    private static List<string>? calls;

    public static List<string> Calls => calls ??= [];

    protected override void OnAwake() => Note("awake");

    protected override void OnEnable() => Note("enable");

    protected override void OnStart() => Note("start");

    protected override void OnFixedUpdate() => Note("fixed");

    protected override void OnUpdate() => Note("update");

    protected override void OnLateUpdate() => Note("late");

    protected override void OnDisable() => Note("disable");

    protected override void OnDestroy() => Note("destroy");

    /// <summary>What was called since the last time somebody asked, such as "car awake, car enable".</summary>
    public static string Take()
    {
        var text = string.Join(", ", Calls);
        Calls.Clear();
        return text;
    }

    private void Note(string hook) => Calls.Add($"{Owner.Name} {hook}");
}
