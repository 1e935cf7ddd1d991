using System.Globalization;
using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>How a number went of late: a line that runs from its newest value on the left to the oldest.</summary>
internal sealed class DebugGraph
{
    internal const int Width = 300;
    internal const int Height = 100;

    private readonly float[] values = new float[Width];
    private int newest;
    private float min;
    private float max;

    internal string Name { get; set; } = "";

    /// <summary>Graphs of one group share a box.</summary>
    internal int Group { get; set; }

    internal Color Color { get; set; } = Color.White;

    /// <summary>Whether the range widens for values outside it.</summary>
    internal bool AutoScale { get; set; }

    /// <summary>The name with the range that the graph shows.</summary>
    internal string Label { get; private set; } = "";

    internal void SetMinMax(float min, float max)
    {
        (this.min, this.max) = (min, max);
        Label = string.Create(CultureInfo.InvariantCulture, $"{Name} {min:0.##} to {max:0.##}");
    }

    internal void Push(float value)
    {
        if (AutoScale && (value < min || value > max))
        {
            SetMinMax(MathF.Min(value, min), MathF.Max(value, max));
        }

        newest = (newest + 1) % Width;
        values[newest] = value;
    }

    internal void Clear() => Array.Clear(values);

    /// <summary>The value that is so many pixels from the left; 0 is the newest.</summary>
    internal float GetValue(int age) => values[(newest - age + Width) % Width];

    internal void Paint(ICanvasPainter painter, in Box box)
    {
        Span<Vector2> points = stackalloc Vector2[Width];
        for (var age = 0; age < Width; age++)
        {
            var share = Scalar.InverseLerp(min, max, GetValue(age));
            points[age] = new Vector2(box.X + age, box.Bottom - 1 - (share * (Height - 1)));
        }

        painter.Line(points, 1, Color);
    }
}
