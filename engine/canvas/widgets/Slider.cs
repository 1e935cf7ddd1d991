using System.Numerics;
using Zell.Engine.Maths;

namespace Zell.Engine.Canvas;

/// <summary>A number between two others, set by a key on a track.</summary>
public class Slider : Control, IPotentialDragHandler, IDragHandler
{
    private const float KeyWidth = 52;
    private const float KeyHeight = 56;
    private const float Track = 16;
    private const float ArrowSteps = 20;

    private float value;

    public event Action<float>? Changed;

    public float Minimum { get; set; }

    public float Maximum { get; set; } = 1;

    /// <summary>Always between the two; a number that is none changes nothing.</summary>
    public float Value
    {
        get => value;
        set
        {
            var limited = float.IsNaN(value) ? this.value : Scalar.Clamp(value, Minimum, Maximum);
            if (this.value != limited)
            {
                this.value = limited;
                Changed?.Invoke(limited);
            }
        }
    }

    public override void OnPointerDown(PointerEvent pointer)
    {
        base.OnPointerDown(pointer);
        MoveTo(pointer);
    }

    public void OnPotentialDrag(PointerEvent pointer) => pointer.UsesDragThreshold = false;

    public void OnDrag(PointerEvent pointer)
    {
        MoveTo(pointer);
        pointer.Use();
    }

    public override bool TakeArrow(Vector2 direction)
    {
        Value += direction.X * (Maximum - Minimum) / ArrowSteps;
        return direction.X != 0;
    }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var middle = box.Height / 2;
        var at = (KeyWidth / 2) + ((box.Width - KeyWidth) * Scalar.InverseLerp(Minimum, Maximum, value));
        var track = new Box(0, middle - (Track / 2), box.Width, Track);
        var key = new Box(at - (KeyWidth / 2), middle - (KeyHeight / 2), KeyWidth, KeyHeight);
        var (face, deep) = IsUsable ? (Palette.Tangerine, Palette.TangerineDeep) : (Palette.Disabled, Palette.DisabledDeep);
        painter.Fill(track, Track / 2, Palette.PaperDeep);
        painter.Fill(track with { Width = at }, Track / 2, face);
        painter.Fill(key, 16, deep);
        painter.Fill(key with { Height = KeyHeight - 6 }, 16, face);
        painter.Fill(new Box(at - 2, middle - 15, 4, 24), 2, Palette.Ink);
        if (ShowsFocus)
        {
            painter.Outline(key.Grown(7), 23, 5, Palette.Paper);
            painter.Outline(key.Grown(11), 27, 3, Palette.Ink);
        }
    }

    private void MoveTo(PointerEvent pointer)
    {
        if (IsPressed)
        {
            var rect = Rect.Rect;
            var x = Rect.FromScreen(pointer.Position).X;
            Value = Scalar.Remap(x, rect.X + (KeyWidth / 2), rect.Right - (KeyWidth / 2), Minimum, Maximum);
        }
    }
}
