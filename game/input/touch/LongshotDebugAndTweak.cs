using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Input;

/// <summary>
/// A developers' menu for the controls with the rail: it changes their size and how the rail follows the finger, and shows why a
/// movement counted or not. Nothing of it is stored.
/// </summary>
public sealed class LongshotDebugAndTweak : Behaviour
{
    private const int MaxDebugLength = 29;
    private const float MaxPixels = 50;

    // Fractions of the size that the control area has at the start.
    public Vector2 minRectSizePercent = new(0.9f, 1);
    public Vector2 maxRectSizePercent = new(1.5f, 1.5f);

    private readonly Queue<string> lastDragMessages = [];
    private PullDownReverseWidget reverseWidget = null!;
    private SteeringSliderWidget steeringSlider = null!;
    private RectTransform controlRectTransform = null!;
    private Vector2 controlSize;
    private float boxW;
    private bool showDebugLog;
    private bool showDebugMenu;
    private bool showToReverseConfig = true;

    public void Log(string message)
    {
        lastDragMessages.Enqueue(message);
        if (lastDragMessages.Count >= MaxDebugLength)
        {
            lastDragMessages.Dequeue();
        }
    }

    protected override void OnAwake()
    {
        reverseWidget = Owner.GetInChildren<PullDownReverseWidget>(includeInactive: true)!;
        steeringSlider = Owner.GetInChildren<SteeringSliderWidget>(includeInactive: true)!;
        controlRectTransform = (RectTransform)Transform;
        controlSize = controlRectTransform.Size;
    }

    protected override void OnEnable()
    {
        reverseWidget.OnDebugLog += Log;
        Runtime.Current.Canvases.Debug.Drawing += Draw;
    }

    protected override void OnDisable()
    {
        reverseWidget.OnDebugLog -= Log;
        Runtime.Current.Canvases.Debug.Drawing -= Draw;
    }

    private static bool GUIFloatControl(ImmediateGui gui, ref float value, string message, float min, float max)
    {
        gui.Label($"{message} {value:F2}");
        var before = value;
        value = gui.Slider(value, min, max);
        return value != before;
    }

    private static void GUIBoolControl(ImmediateGui gui, ref bool value, string message)
    {
        gui.BeginRow();
        value ^= gui.Button(value ? "[X]" : "[  ]", 50);
        gui.Label(message);
        gui.End();
    }

    private void Draw(ImmediateGui gui)
    {
        var screen = Runtime.Current.Devices.Display.Size;
        var scale = MathF.Max(screen.X / 1024, screen.Y / 600);
        gui.MoveTo(new Vector2((screen.X - boxW) * 0.5f, 5), scale);
        gui.BeginRow();
        gui.BeginBox();
        showDebugMenu ^= gui.Button("---------------- Longshot Debug Config ----------------");
        if (showDebugMenu)
        {
            DrawMenu(gui);
        }

        boxW = gui.End().X * scale;
        if (lastDragMessages.Count > 0)
        {
            DrawLog(gui);
        }

        gui.End();
    }

    private void DrawMenu(ImmediateGui gui)
    {
        var size = controlRectTransform.Size;
        var (min, max) = (controlSize * minRectSizePercent, controlSize * maxRectSizePercent);
        GUIFloatControl(gui, ref size.X, "Steering Bar Size", min.X, max.X);
        GUIFloatControl(gui, ref size.Y, "Reverse Bar Size", min.Y, max.Y);
        controlRectTransform.Size = size;

        showToReverseConfig ^= gui.Button(showToReverseConfig ? "To Reverse Config" : "To Forward Config");
        DrawConfiguration(gui, showToReverseConfig ? reverseWidget.toReverseConfiguration : reverseWidget.toForwardConfiguration);
        GUIBoolControl(gui, ref steeringSlider.setHorizontalPositionOnPress, "Set Horizontal Pos On Press");
        GUIBoolControl(gui, ref steeringSlider.setVerticalPositionOnPress, "Set Vertical Pos On Press");
    }

    private void DrawConfiguration(ImmediateGui gui, PullDownReverseWidget.PullDownReverseConfigData config)
    {
        var catchUp = config.BasedOnAccumulatedDelta
            ? $"Based on Accumulated Delta ({reverseWidget.AccumulatedDeltaY})"
            : "Max Step Catch Up";
        GUIFloatControl(gui, ref config.maxCatchUpPercent, catchUp, 0, 1);
        GUIFloatControl(gui, ref config.minVerticalDrag, "Min Vertical Drag", 0, MaxPixels);
        if (GUIFloatControl(gui, ref config.minDeltaMinMax.X, "MIN(DeltaLimit)", 0, MaxPixels))
        {
            config.minDeltaMinMax.X = Scalar.Clamp(config.minDeltaMinMax.X, 0, config.minDeltaMinMax.Y);
        }

        if (GUIFloatControl(gui, ref config.minDeltaMinMax.Y, "MAX(DeltaLimit)", 0, MaxPixels))
        {
            config.minDeltaMinMax.Y = Scalar.Max(config.minDeltaMinMax.X, config.minDeltaMinMax.Y);
        }
    }

    private void DrawLog(ImmediateGui gui)
    {
        gui.BeginBox();
        showDebugLog ^= gui.Button(showDebugLog ? ">>>>>>>>>>>>> Debug Log <<<<<<<<<<<<<" : "<<< Debug Log >>>");
        if (showDebugLog)
        {
            foreach (var message in lastDragMessages)
            {
                gui.Label(message);
            }
        }

        gui.End();
    }
}
