using System.Diagnostics;
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Desktop;
using Zell.Engine.Devices;
using Zell.Engine.Diagnostics;
using Zell.Engine.Loop;
using Zell.Engine.Maths;

namespace Zell.Clankers.App;

/// <summary>The game in its window, from opening to closing it.</summary>
public static class Game
{
    private const string Name = "Clankers";

    public static int Run(string[] arguments)
    {
        EngineLog.Written += entry =>
            Console.Error.WriteLine(entry.Exception is null ? entry.Message : $"{entry.Message}\n{entry.Exception}");
        using var runtime = new Runtime();
        using var window = new DesktopWindow(new WindowSettings { Title = Name });
        using var canvas = new CanvasSurface(window);
        var previous = Stopwatch.GetTimestamp();
        window.Connect(runtime);
        runtime.Loop.Append(FramePhase.Update, typeof(Game), () =>
        {
            if (runtime.Devices.Keyboard.WasPressed(Key.Escape))
            {
                window.RequestClose();
            }
        });
        while (!window.IsCloseRequested)
        {
            var now = Stopwatch.GetTimestamp();
            runtime.RunFrame((float)Stopwatch.GetElapsedTime(previous, now).TotalSeconds);
            previous = now;
            if (window.Width > 0)
            {
                Draw(window, canvas);
            }

            window.Present();
        }

        return 0;
    }

    private static void Draw(DesktopWindow window, CanvasSurface canvas)
    {
        window.Graphics.SetTarget(RenderTarget.Screen);
        window.Graphics.Clear(new Vector4(0.13f, 0.15f, 0.27f, 1), depth: true);
        var painter = canvas.Begin();
        var style = new TextStyle(Math.Min(window.Height / 5f, window.Width / 6f), FontWeight.Moulded);
        painter.Text(Name, new Vector2((window.Width - painter.Measure(Name, style)) / 2, window.Height / 2f), style, Color.Hex(0xFFF8EC));
        canvas.End();
    }
}
