using System.Numerics;
using Zell.Clankers.Input;
using Zell.Engine;
using Zell.Engine.Canvas;
using Zell.Engine.Desktop;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Tests.Ui;

/// <summary>
/// Looks at a whole screen as a critical player does: texts that are too small, too faint, cut or covered, and places for fingers that
/// are too small, too close to each other or under a cut-out. Pixels must be units: see <see cref="ScreenFrame"/>.
/// </summary>
internal sealed class ScreenInspector : ICanvasPainter, IDisposable
{
    private const float LeastTouch = 88;

    private readonly SkiaPainter fonts = new();
    private readonly Stack<(Matrix3x2 Matrix, float Alpha, Box Clip)> saved = [];
    private readonly List<(Box Box, Color Color)> surfaces = [];
    private readonly List<(string Text, Box Box)> texts = [];
    private readonly List<string> findings = [];
    private readonly List<Box> lists = [];
    private Matrix3x2 matrix = Matrix3x2.Identity;
    private float alpha = 1;
    private Box clip;

    /// <summary>Nothing is smaller.</summary>
    public float LeastText { get; set; } = 22;

    public void Dispose() => fonts.Dispose();

    public List<string> Inspect(Runtime runtime)
    {
        findings.Clear();
        surfaces.Clear();
        texts.Clear();
        lists.Clear();
        lists.AddRange(runtime.Scenes.Loaded.SelectMany(scene => scene.Roots).SelectMany(root => root.GetAllInChildren<ScrollArea>())
            .Select(list => BoxOf(list.Rect, runtime.Devices.Display.Height)));
        clip = new Box(0, 0, runtime.Devices.Display.Width, runtime.Devices.Display.Height);
        runtime.Canvases.Paint(this);
        FindOverlaps(texts, "and", margin: 1);
        CheckTouchAreas(runtime);
        return [.. findings];
    }

    public void Save() => saved.Push((matrix, alpha, clip));

    public void Restore() => (matrix, alpha, clip) = saved.Pop();

    public void Transform(in Matrix3x2 matrix) => this.matrix = matrix * this.matrix;

    public void Fade(float opacity) => alpha *= opacity;

    public void Clip(in Box box, float radius = 0) => clip = Common(clip, ToScreen(box));

    public void Fill(in Box box, float radius, Color color) => AddSurface(ToScreen(box), color);

    public void Outline(in Box box, float radius, float width, Color color)
    {
    }

    public void Shadow(in Box box, float radius, float blur, Color color)
    {
    }

    public void Slice(Vector2 centre, float radius, float from, float degrees, Color color)
    {
        if (degrees >= 360)
        {
            AddSurface(ToScreen(new Box(centre.X - (radius * 0.8f), centre.Y - (radius * 0.8f), radius * 1.6f, radius * 1.6f)), color);
        }
    }

    public void Polygon(ReadOnlySpan<Vector2> corners, Color color)
    {
        var (min, max) = (corners[0], corners[0]);
        foreach (var corner in corners)
        {
            (min, max) = (Vector2.Min(min, corner), Vector2.Max(max, corner));
        }

        AddSurface(ToScreen(new Box(min.X, min.Y, max.X - min.X, max.Y - min.Y)), color);
    }

    public void Line(ReadOnlySpan<Vector2> points, float width, Color color)
    {
    }

    public void Shape(CanvasShape shape, Color color)
    {
        if (shape.Name == "pointed")
        {
            AddSurface(ToScreen(new Box(0, 0, 24, 24)), color);
        }
    }

    public void Image(CanvasImage image, in Box box, Color tint)
    {
    }

    public void Text(string text, Vector2 start, in TextStyle style, Color color)
    {
        var half = style.Size * 0.364f;
        var box = ToScreen(new Box(start.X, start.Y - half, Measure(text, style), 2 * half));
        if (alpha * color.A < 0.1f || text.Length == 0 || Common(box, clip) is not { Width: > 0, Height: > 0 } seen)
        {
            return;
        }

        var size = style.Size * new Vector2(matrix.M11, matrix.M12).Length();
        if (IsScrolledAway(box))
        {
            return;
        }

        Note(seen.Width < box.Width - 1 || seen.Height < box.Height - 1, $"\"{text}\" is cut");
        Note(size < LeastText - 0.1f, $"\"{text}\" has size {size:0.0}");
        var contrast = MathF.Min(ContrastOn(Color.White, box, color), ContrastOn(Color.Black, box, color));
        Note(contrast < (size >= 28 * LeastText / 22 ? 3 : 4.5f), $"\"{text}\" has a contrast of {contrast:0.0}");
        texts.Add((text, box));
    }

    public float Measure(string text, in TextStyle style) => fonts.Measure(text, style);

    private static Box Common(in Box one, in Box other)
    {
        var (x, y) = (MathF.Max(one.X, other.X), MathF.Max(one.Y, other.Y));
        return new Box(x, y, MathF.Min(one.Right, other.Right) - x, MathF.Min(one.Bottom, other.Bottom) - y);
    }

    private static Box BoxOf(RectTransform rect, float height)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return new Box(corners[0].X, height - corners[2].Y, corners[2].X - corners[0].X, corners[2].Y - corners[0].Y);
    }

    private static float Luminance(Color color) => (0.2126f * Light(color.R)) + (0.7152f * Light(color.G)) + (0.0722f * Light(color.B));

    private static float Light(float part) => part <= 0.04045f ? part / 12.92f : MathF.Pow((part + 0.055f) / 1.055f, 2.4f);

    /// <summary>On everything that lies below the text; the picture behind that may have any colour.</summary>
    private float ContrastOn(Color behind, in Box text, Color color)
    {
        foreach (var (box, surface) in surfaces)
        {
            if (box.Contains(text.Centre))
            {
                behind = Color.Lerp(behind, surface, surface.A);
            }
        }

        var (one, other) = (Luminance(behind), Luminance(color));
        return (MathF.Max(one, other) + 0.05f) / (MathF.Min(one, other) + 0.05f);
    }

    /// <summary>Half a card at the edge of a list shows that there are more.</summary>
    private bool IsScrolledAway(Box box) =>
        lists.Exists(list => Common(list, box) is { Width: > 0, Height: > 0 } seen && (seen.Width < box.Width - 1 || seen.Height < box.Height - 1));

    private void AddSurface(in Box box, Color color)
    {
        var strength = color.A * alpha;
        surfaces.Add((box, color.WithAlpha(strength)));
        for (var i = texts.Count - 1; i >= 0 && strength > 0.5f; i--)
        {
            var (text, place) = texts[i];
            if (Common(place, box) is { Width: > 1, Height: > 1 } covered)
            {
                Note(covered.Width < place.Width - 1 || covered.Height < place.Height - 1, $"\"{text}\" is half covered");
                texts.RemoveAt(i);
            }
        }
    }

    private void CheckTouchAreas(Runtime runtime)
    {
        var safe = runtime.Devices.Display.SafeArea;
        var areas = new List<(string, Box)>();
        foreach (var root in runtime.Scenes.Loaded.SelectMany(scene => scene.Roots))
        {
            foreach (var control in root.GetAllInChildren<Control>())
            {
                if (control is { IsPointerTarget: true, IsUsable: true })
                {
                    Add(control.Owner, control.Rect, grows: true);
                }
            }

            // One that holds another is not pressed itself.
            foreach (var widget in root.GetAllInChildren<InputWidget>())
            {
                if (widget is { IsRunning: true, widgetBoundsRect: { } bounds } && widget.Owner.GetAllInChildren<InputWidget>().Count == 1)
                {
                    Add(widget.Owner, bounds, grows: false);
                }
            }
        }

        FindOverlaps(areas, "overlaps", margin: 1);

        void Add(SceneObject owner, RectTransform rect, bool grows)
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            rect.GetWorldCorners(corners);
            var size = new Vector2(corners[2].X - corners[0].X, corners[2].Y - corners[0].Y);
            var touch = grows ? Vector2.Max(size, new Vector2(LeastTouch)) : size;
            var middle = (corners[0] + corners[2]) / 2;
            if (owner.GetInParents<ScrollArea>() is not null && IsScrolledAway(BoxOf(rect, runtime.Devices.Display.Height)))
            {
                return;
            }

            var box = new Box(middle.X - (touch.X / 2), middle.Y - (touch.Y / 2), touch.X, touch.Y);
            Note(MathF.Min(touch.X, touch.Y) < LeastTouch - 0.5f, $"'{owner.Path}' is too small for a finger");
            Note(box.X < safe.X - 1 || box.Right > safe.Right + 1 || box.Y < safe.Y - 1 || box.Bottom > safe.Top + 1, $"'{owner.Path}' is not in the safe area");
            areas.Add((owner.Path, box));
        }
    }

    private void FindOverlaps(List<(string Name, Box Box)> all, string word, float margin)
    {
        for (var i = 0; i < all.Count; i++)
        {
            for (var j = i + 1; j < all.Count; j++)
            {
                var both = Common(all[i].Box, all[j].Box);
                Note(both.Width > margin && both.Height > margin, $"\"{all[i].Name}\" {word} \"{all[j].Name}\" lie on each other");
            }
        }
    }

    private void Note(bool isWrong, string finding)
    {
        if (isWrong)
        {
            findings.Add(finding);
        }
    }

    private Box ToScreen(in Box box)
    {
        ReadOnlySpan<Vector2> corners = [new(box.X, box.Y), new(box.Right, box.Y), new(box.X, box.Bottom), new(box.Right, box.Bottom)];
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var corner in corners)
        {
            var at = Vector2.Transform(corner, matrix);
            (min, max) = (Vector2.Min(min, at), Vector2.Max(max, at));
        }

        return new Box(min.X, min.Y, max.X - min.X, max.Y - min.Y);
    }
}
