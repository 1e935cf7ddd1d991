using System.Collections;
using System.Numerics;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Scenes;

namespace Zell.Debugging;

/// <summary>
/// F4 opens and closes it, though not where players are: everything that is marked for developers, a column for each group, and a
/// line to write commands in.
/// </summary>
public sealed class DeveloperMenu : Behaviour, IStepRoutineExecutor
{
    /// <summary>The window height at which a unit of the menu is a pixel.</summary>
    private const float Height = 720;
    private const string PlayersEnvironment = "LIVE";

    /// <summary>Groups that are long, and seldom needed.</summary>
    private const string Closed = "Commands";

    /// <summary>Below the lines of text that other tools write.</summary>
    private static readonly Vector2 Corner = new(8, 90);

    private readonly CommandLine line = new();
    private Dictionary<string, CommandGroupUI> groups = [];
    private bool isOld = true;
    private bool isOpen;

    private static bool IsAmongPlayers =>
        ConfigurationProvider.Instance?.GetConfiguration<ServerConfiguration>()?.Environment == PlayersEnvironment;

    public void ExecuteStepRoutine(IEnumerator routine) => Runtime.Current.Routines.Start(routine);

    protected override void OnAwake()
    {
        DebugMembers.Current.Changed += Rebuild;
        CommandWidgetUI.StepRoutineExecutor = this;
    }

    protected override void OnDestroy() => DebugMembers.Current.Changed -= Rebuild;

    protected override void OnUpdate()
    {
        if (IsAmongPlayers)
        {
            return;
        }

        var keyboard = Runtime.Current.Devices.Keyboard;
        if (keyboard.WasPressed(Key.F4))
        {
            Show(!isOpen);
        }

        var commands = DebugMembers.Current.Commands;
        for (var i = 0; i < commands.Count; i++)
        {
            if (commands[i].Mark.Shortcut is not Key.None and var key && keyboard.WasPressed(key))
            {
                DebugMembers.Current.ExecuteAndTell(commands[i].Name);
                break;
            }
        }
    }

    protected override void OnDisable() => Show(false);

    private void Rebuild() => isOld = true;

    private void Draw(ImmediateGui gui)
    {
        if (isOld)
        {
            isOld = false;
            var before = groups;
            groups = MenuBuilder.Build(
                DebugMembers.Current, name => before.TryGetValue(name, out var group) ? group.expanded : name != Closed, () => Show(false));
        }

        gui.MoveTo(Corner, Runtime.Current.Devices.Display.Height / Height);
        gui.BeginBox();
        gui.BeginRow();
        foreach (var group in groups.Values)
        {
            group.Draw(gui);
        }

        gui.End();
        gui.End();
    }

    private void Show(bool open)
    {
        if (open != isOpen)
        {
            isOpen = open;
            if (open)
            {
                line.Open();
                Runtime.Current.Canvases.Debug.Drawing += Draw;
            }
            else
            {
                line.Close();
                Runtime.Current.Canvases.Debug.Drawing -= Draw;
            }
        }
    }
}
