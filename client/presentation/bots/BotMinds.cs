/*
 * While shown, each late update gathers the agents of the loaded scenes afresh and draws the
 * navigation mesh, feelers, paths and samples as debug lines. The text above each bot is drawn
 * separately, when the debug canvas raises Drawing, from the same list of agents. IsShown governs
 * both: its setter adds or removes the canvas handler, and OnLateUpdate leaves the list empty
 * while it is off.
 */
using System.Numerics;
using Zell.Clankers.Bots;
using Zell.Clankers.Rendering;
using Zell.Debugging;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Diagnostics;
using Zell.Engine.Maths;
using Zell.Engine.Navigation;

namespace Zell.Clankers.Presentation;

/// <summary>Shows developers what bots think: where they may drive, their ways and feelers, and above each what it does and why.</summary>
public sealed class BotMinds : AutoRegisterBehaviour
{
    private static readonly Color Way = Palette.Gold;
    private static readonly Color Feeler = Palette.Azure;
    private static readonly Color Ahead = Color.Hex(0xFF3B30);
    private static readonly Color Border = Color.White.WithAlpha(0.6f);
    private static readonly Color Inside = Color.White.WithAlpha(0.1f);
    private static readonly Vector3 OverTheGround = new(0, 0.3f, 0);
    private static readonly Vector3 OverTheRoof = new(0, 1.4f, 0);

    /// <summary>
    /// Filled by OnLateUpdate and read by DrawThoughts; only agents with a navigator get in.
    /// </summary>
    private readonly List<Agent> agents = [];

    [CMDToggle("Minds of bots", groupPath: "Panels")]
    public bool IsShown
    {
        get;
        set
        {
            // Only a real change reaches Follow. Setting true twice would otherwise add the
            // handler twice and draw each text double.
            if (field != value)
            {
                field = value;
                Follow();
            }
        }
    }

    protected override void OnLateUpdate()
    {
        // Emptied before the test, so no agents are held on to once the display is off.
        agents.Clear();
        if (!IsShown)
        {
            return;
        }

        foreach (var scene in Runtime.Current.Scenes.Loaded)
        {
            foreach (var root in scene.Roots)
            {
                if (root.GetInChildren<Coordinator>() is { } coordinator)
                {
                    // Draw relies on this filter when it reads the navigator without a test for
                    // null.
                    agents.AddRange(coordinator.Agents.Where(agent => agent.navigator is not null));
                }
            }
        }

        if (agents.Count > 0)
        {
            // The mesh of the first agent is drawn once for all, not once for each agent.
            Draw(agents[0].Managers.navigation.Mesh);
        }

        agents.ForEach(Draw);
    }

    /// <summary>
    /// Goes through the property so that the handler leaves the canvas too; otherwise the canvas
    /// would go on calling this object.
    /// </summary>
    protected override void OnDisable() => IsShown = false;

    /// <summary>Its triangles; brighter where it ends.</summary>
    private static void Draw(NavigationMesh mesh)
    {
        for (var corner = 0; corner < mesh.Corners.Length; corner++)
        {
            var (from, to) = (mesh.CornerAt(corner), mesh.CornerAt(NavigationMesh.After(corner)));
            // Each edge runs from a corner to the one after it. A negative neighbour means that no
            // triangle adjoins there, so the edge gets the brighter colour.
            Runtime.Current.DebugLines.Add(from + OverTheGround, to + OverTheGround, mesh.Neighbours[corner] < 0 ? Border : Inside);
        }
    }

    private static void Draw(Agent agent)
    {
        var navigator = agent.navigator!;
        foreach (var (from, to) in navigator.Feelers.Rays)
        {
            Runtime.Current.DebugLines.Add(from, to, Feeler, isHidden: false);
        }

        // Without a path the samples are left out as well; the feelers are already drawn.
        if (navigator.Path is not { Points: var points })
        {
            return;
        }

        // Joins each point to the one before, so a path of a single point draws no line.
        for (var i = 1; i < points.Count; i++)
        {
            Runtime.Current.DebugLines.Add(points[i - 1] + OverTheGround, points[i] + OverTheGround, Way, isHidden: false);
        }

        foreach (var (position, _) in navigator.Samples)
        {
            DebugShapes.DebugPoint(position + OverTheGround, Ahead, depthTest: false);
        }
    }

    /// <summary>What it chose, if its profile has that noted, else only what it does; and for how long it has been at it.</summary>
    private static string Describe(Agent agent)
    {
        // Without a brain or a navigation task the text is empty, though its box is still drawn.
        if (agent.brain?.GetTask(TaskType.Navigation) is not { action: var action })
        {
            return "";
        }

        // Null if the brain keeps no log or has no such event yet; then the action's own text
        // stands in.
        var choice = agent.brain.Log?.GetLastLogEvent(TaskType.Navigation)?.SelectedAction.ToString(Color.Clear, LogEventFormat.Debugger);
        return $"{choice ?? action.ToString()} {TimerUtils.FloatToTime(agent.Now - agent.brain.GetLastExecution(action), "#0:00.0")}";
    }

    private void DrawThoughts(ImmediateGui gui)
    {
        var size = Runtime.Current.Devices.Display.Size;
        if (RenderWorld.Current.MainCamera is not { } camera)
        {
            return;
        }

        foreach (var agent in agents)
        {
            var place = camera.ToPicture(agent.position + OverTheRoof, size.X / size.Y);
            // Skips what does not lie in front of the camera.
            if (place.Z > 0)
            {
                // The picture counts upwards and the interface downwards, so the height is
                // flipped: on a screen 1080 high, 0.75 comes to 270 from the top. The second
                // argument is then 1.5.
                gui.MoveTo(new Vector2(place.X, 1 - place.Y) * size, size.Y / 720);
                gui.BeginBox();
                gui.Label(Describe(agent));
                gui.End();
            }
        }
    }

    /// <summary>
    /// Must run after the field has changed, as it reads the new value, and once for each change,
    /// so that adding and removing stay paired.
    /// </summary>
    private void Follow()
    {
        if (IsShown)
        {
            Runtime.Current.Canvases.Debug.Drawing += DrawThoughts;
        }
        else
        {
            Runtime.Current.Canvases.Debug.Drawing -= DrawThoughts;
        }
    }
}
