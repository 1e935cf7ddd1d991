using System.Collections;
using System.Globalization;
using System.Numerics;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Debugging;

/// <summary>
/// F4 opens and closes it, though not where players are: everything that is marked for developers, a column for each group.
/// </summary>
public sealed class DeveloperMenu : Behaviour
{
    /// <summary>The window height at which a unit of the menu is a pixel.</summary>
    private const float Height = 720;
    private const string PlayersEnvironment = "LIVE";
    private const float FastestTime = 2;

    /// <summary>Below the lines of text that other tools write.</summary>
    private static readonly Vector2 Corner = new(8, 90);

    private bool isOpen;

    private static bool IsAmongPlayers =>
        ConfigurationProvider.Instance?.GetConfiguration<ServerConfiguration>()?.Environment == PlayersEnvironment;

    protected override void OnUpdate()
    {
        if (Runtime.Current.Devices.Keyboard.WasPressed(Key.F4) && !IsAmongPlayers)
        {
            Show(!isOpen);
        }
    }

    protected override void OnDisable() => Show(false);

    /// <summary>Changes how fast the game runs.</summary>
    private static void AppSpeedSet(float factor)
    {
        var time = Runtime.Current.Time;
        EngineLog.Info($"Old time scale was: {time.TimeScale}. New time scale is: {factor}");
        time.TimeScale = factor;
    }

    private static void Draw(ImmediateGui gui)
    {
        gui.MoveTo(Corner, Runtime.Current.Devices.Display.Height / Height);
        gui.BeginBox();
        gui.BeginRow();
        DrawTimeScale(gui);
        foreach (var group in DebugMembers.Current.Groups)
        {
            gui.BeginColumn();
            gui.Label(group.Key);
            foreach (var member in group)
            {
                if (member.Mark is CMDLabel)
                {
                    gui.Label(member.Describe());
                }
                else if (gui.Button(member.Describe()))
                {
                    Runtime.Current.Routines.Start(ClickLater(member));
                }
            }

            gui.End();
        }

        gui.End();
        gui.End();
    }

    /// <summary>In the next frame: whatever it does, this one is drawn to its end.</summary>
    private static IEnumerator ClickLater(DebugMember member)
    {
        yield return null;
        member.Click();
    }

    private static void DrawTimeScale(ImmediateGui gui)
    {
        var old = Runtime.Current.Time.TimeScale;
        gui.BeginColumn();
        gui.Label(string.Create(CultureInfo.InvariantCulture, $"Time scale {old:0.0}"));
        var factor = MathF.Round(gui.Slider(old, 0, FastestTime), 1);
        if (factor != old)
        {
            AppSpeedSet(factor);
        }

        gui.End();
    }

    private void Show(bool open)
    {
        if (open != isOpen)
        {
            isOpen = open;
            if (open)
            {
                Runtime.Current.Canvases.Debug.Drawing += Draw;
            }
            else
            {
                Runtime.Current.Canvases.Debug.Drawing -= Draw;
            }
        }
    }
}
