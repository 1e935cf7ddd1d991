/*
 * Opens and closes the developers' menu, runs commands by their shortcut keys, and lays out the
 * groups above the log tail and command line. OnUpdate reads the keyboard, and Show subscribes
 * Draw to the debug canvas only while the menu is open. A change among the registered members
 * merely sets isOld; the next Draw then has MenuBuilder make all groups anew.
 */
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
    /// <summary>The window height up to which a unit of the menu is a pixel.</summary>
    private const float Height = 720;
    private const float WheelPixels = 60;

    /// <summary>Groups that are long, and seldom needed.</summary>
    private const string Closed = "Commands";

    /// <summary>Below the lines of text that other tools write.</summary>
    private static readonly Vector2 Corner = new(8, 90);

    private readonly CommandLine line = new();
    private readonly LogTail log = new();
    private Dictionary<string, CommandGroupUI> groups = [];
    /// <summary>
    /// True from the start, so the first Draw builds the groups without waiting for a change.
    /// </summary>
    private bool isOld = true;
    private bool isOpen;
    private float scrolled;

    public void ExecuteStepRoutine(IEnumerator routine) => Runtime.Current.Routines.Start(routine);

    protected override void OnAwake()
    {
        DebugMembers.Current.Changed += Rebuild;
        // CommandWidgetUI.DoLater hands its work to this static executor and drops it while there
        // is none.
        CommandWidgetUI.StepRoutineExecutor = this;
    }

    protected override void OnDestroy() => DebugMembers.Current.Changed -= Rebuild;

    protected override void OnUpdate()
    {
        if (ServerConfiguration.IsAmongPlayers)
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
            // Commands without a shortcut carry Key.None and are passed over.
            if (commands[i].Mark.Shortcut is not Key.None and var key && keyboard.WasPressed(key))
            {
                DebugMembers.Current.ExecuteAndTell(commands[i].Name);
                // One command a frame; it may also add or remove objects and so change the list
                // being walked.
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
            // A group keeps its open or closed state by name across rebuilds; a new one starts
            // open unless it is "Commands".
            groups = MenuBuilder.Build(
                DebugMembers.Current, name => before.TryGetValue(name, out var group) ? group.expanded : name != Closed, () => Show(false));
        }

        var display = Runtime.Current.Devices.Display;
        // A window 1080 high gives 1.5 pixels to a unit; one of 600 still gives 1.
        var unit = MathF.Max(display.Height / Height, 1);
        var bottom = display.Height - CommandLine.Height;
        log.Draw(gui, bottom, unit);
        bottom -= log.Height * unit;
        gui.MoveTo(Corner with { Y = Corner.Y - scrolled }, unit);
        gui.EndAt(bottom);
        gui.BeginBox();
        DrawGroups(gui, (display.Width / unit) - (2 * Corner.X));
        // How far the content would reach below the bottom if unscrolled, hence the farthest
        // scroll: 800 units at 1.5 pixels, from 90 down to a bottom of 900, leave 390 hidden.
        var hidden = Corner.Y + (gui.End().Y * unit) - bottom;
        scrolled = Math.Clamp(scrolled - (Runtime.Current.Devices.Mouse.Wheel * WheelPixels), 0, MathF.Max(hidden, 0));
    }

    /// <summary>Side by side, as many as there is room for.</summary>
    private void DrawGroups(ImmediateGui gui, float room)
    {
        var width = 0f;
        gui.BeginRow();
        foreach (var group in groups.Values)
        {
            // The first test lets a group wider than the room have a row to itself without an
            // empty row before it.
            if (width > 0 && width + group.Width > room)
            {
                gui.End();
                gui.BeginRow();
                width = 0;
            }

            group.Draw(gui);
            width += group.Width;
        }

        gui.End();
    }

    private void Show(bool open)
    {
        // Repeated calls change nothing, so Draw is never subscribed twice.
        if (open != isOpen)
        {
            isOpen = open;
            if (open)
            {
                DebugMembers.Current.WereShown = true;
                line.Open();
                log.Open();
                Runtime.Current.Canvases.Debug.Drawing += Draw;
            }
            else
            {
                line.Close();
                log.Close();
                Runtime.Current.Canvases.Debug.Drawing -= Draw;
            }
        }
    }
}
