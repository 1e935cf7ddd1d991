using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Keeps a rectangle of a canvas with a model on the stage: above its head, or all around it.</summary>
[UpdateOrder(40)]
public sealed class FollowsModel : Behaviour
{
    /// <summary>The tip of a bubble is 14 long.</summary>
    private const float Above = 22;

    /// <summary>No bubble goes higher: the top row is there.</summary>
    private const float LeastTop = 170;

    public StandsOnStage? stand;

    /// <summary>Covers the model, as far as it is within the rectangle that this one hangs from.</summary>
    public bool surrounds;

    protected override void OnLateUpdate()
    {
        if (stand is not { Covered.Width: > 0 } model)
        {
            return;
        }

        var frame = ScreenFrame.Current;
        var rect = (RectTransform)Transform;
        if (surrounds)
        {
            Surround(rect, model.Covered, frame);
            return;
        }

        var half = rect.Size.X / 2;
        var x = Scalar.Clamp(model.Covered.Centre.X, frame.Left + half, MathF.Max(frame.Left + half, frame.Right - half));
        var y = MathF.Max(model.Covered.Y - Above, LeastTop);
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.UnitY, Vector2.UnitY, new Vector2(0.5f, 0));
        rect.AnchoredPosition = new Vector2(x, -y);
    }

    private static void Surround(RectTransform rect, Box model, in ScreenFrame frame)
    {
        var area = (RectTransform)rect.Parent!;
        var unit = Engine.Runtime.Current.Canvases.ScaleFactor;
        var corner = Vector3.Transform(new Vector3(area.Rect.X, area.Rect.Top, 0), area.LocalToWorld) / unit;
        var (left, top) = (corner.X, frame.Height - corner.Y);
        var from = new Vector2(MathF.Max(model.X, left), MathF.Max(model.Y, top));
        var to = new Vector2(MathF.Min(model.Right, left + area.Size.X), MathF.Min(model.Bottom, top + area.Size.Y));
        (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (Vector2.UnitY, Vector2.UnitY, Vector2.UnitY);
        rect.SizeDelta = Vector2.Max(to - from, Vector2.Zero);
        rect.AnchoredPosition = new Vector2(from.X - left, top - from.Y);
    }
}
