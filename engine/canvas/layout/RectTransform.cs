using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>
/// The place of something flat: a rectangle that hangs from its parent's by anchors, given as fractions of the parent's size.
/// Lengths are units of the canvas, y up; world positions are pixels of the screen.
/// </summary>
public sealed class RectTransform : Transform
{
    private Vector2 anchorMin = new(0.5f);
    private Vector2 anchorMax = new(0.5f);
    private Vector2 pivot = new(0.5f);
    private Vector2 anchoredPosition;
    private Vector2 sizeDelta = new(100);
    private Vector2 size;
    private bool isOld = true;

    internal RectTransform()
    {
    }

    /// <summary>The lower left anchor: (0, 0) is the parent's lower left corner, (1, 1) its upper right one.</summary>
    public Vector2 AnchorMin
    {
        get => anchorMin;
        set => Change(ref anchorMin, value);
    }

    /// <summary>The upper right anchor. Where it differs from the lower left one, the rectangle grows with its parent.</summary>
    public Vector2 AnchorMax
    {
        get => anchorMax;
        set => Change(ref anchorMax, value);
    }

    /// <summary>The point, as a fraction of the own size, that is placed and about which the rectangle turns.</summary>
    public Vector2 Pivot
    {
        get => pivot;
        set => Change(ref pivot, value);
    }

    /// <summary>Where the pivot is, seen from the anchors.</summary>
    public Vector2 AnchoredPosition
    {
        get => anchoredPosition;
        set => Change(ref anchoredPosition, value);
    }

    /// <summary>How much larger the rectangle is than what its anchors span.</summary>
    public Vector2 SizeDelta
    {
        get => sizeDelta;
        set => Change(ref sizeDelta, value);
    }

    /// <summary>Width and height as they are. Setting them leaves the anchors where they are.</summary>
    public Vector2 Size
    {
        get
        {
            Arrange();
            return size;
        }

        set => SizeDelta += value - Size;
    }

    /// <summary>The rectangle around the own origin, which is the pivot.</summary>
    public Rect Rect => new(-pivot.X * Size.X, -pivot.Y * size.Y, size.X, size.Y);

    /// <summary>Makes an object with such a place; without a parent a root of the active scene.</summary>
    public static RectTransform Create(string name, SceneObject? parent = null)
    {
        var rect = new RectTransform();
        _ = new SceneObject(name, rect, parent, parent is null ? Runtime.Current.Scenes.ActiveScene : parent.Scene);
        return rect;
    }

    /// <summary>Makes an object with such a place outside all scenes, to be copied.</summary>
    public static RectTransform CreateTemplate(string name)
    {
        var rect = new RectTransform();
        _ = new SceneObject(name, rect, null, null);
        return rect;
    }

    /// <summary>Hangs the rectangle from one point of its parent by the same point of its own: (1, 0) is the lower right corner.</summary>
    public RectTransform PlaceAt(Vector2 corner, Vector2 position, Vector2 size)
    {
        (AnchorMin, AnchorMax, Pivot, AnchoredPosition, SizeDelta) = (corner, corner, corner, position, size);
        return this;
    }

    /// <summary>Spans the whole parent, less a margin.</summary>
    public RectTransform Fill(float margin = 0)
    {
        (AnchorMin, AnchorMax, AnchoredPosition, SizeDelta) = (Vector2.Zero, Vector2.One, Vector2.Zero, new Vector2(-2 * margin));
        return this;
    }

    /// <summary>The corners in the world: lower left, upper left, upper right, lower right.</summary>
    public void GetWorldCorners(Span<Vector3> corners)
    {
        var rect = Rect;
        corners[0] = Vector3.Transform(new Vector3(rect.X, rect.Y, 0), LocalToWorld);
        corners[1] = Vector3.Transform(new Vector3(rect.X, rect.Top, 0), LocalToWorld);
        corners[2] = Vector3.Transform(new Vector3(rect.Right, rect.Top, 0), LocalToWorld);
        corners[3] = Vector3.Transform(new Vector3(rect.Right, rect.Y, 0), LocalToWorld);
    }

    /// <summary>A point of the screen as this rectangle sees it.</summary>
    public Vector2 FromScreen(Vector2 pixel)
    {
        var local = Vector3.Transform(new Vector3(pixel, 0), WorldToLocal);
        return new Vector2(local.X, local.Y);
    }

    internal override Transform CopyPlace() => new RectTransform
    {
        anchorMin = anchorMin,
        anchorMax = anchorMax,
        pivot = pivot,
        anchoredPosition = anchoredPosition,
        sizeDelta = sizeDelta,
        LocalRotation = LocalRotation,
        LocalScale = LocalScale,
    };

    private protected override void Arrange()
    {
        if (!isOld)
        {
            return;
        }

        isOld = false;
        MoveLocally(new Vector3(FindAnchor(out var span) + anchoredPosition, LocalPosition.Z));
        size = span + sizeDelta;
    }

    private protected override void OnParentChanged() => MarkOld();

    private protected override void OnLocalPositionSet()
    {
        var place = LocalPosition;
        anchoredPosition = new Vector2(place.X, place.Y) - FindAnchor(out _);
    }

    /// <summary>The point between the anchors where the pivot belongs, and how far the anchors are apart.</summary>
    private Vector2 FindAnchor(out Vector2 span)
    {
        var parent = (Parent as RectTransform)?.Rect ?? default;
        span = (anchorMax - anchorMin) * parent.Size;
        return parent.Min + (anchorMin * parent.Size) + (span * pivot);
    }

    private void Change(ref Vector2 value, Vector2 to)
    {
        if (value != to)
        {
            value = to;
            MarkOld();
        }
    }

    /// <summary>What hangs below something old is old already.</summary>
    private void MarkOld()
    {
        MarkMoved();
        if (isOld)
        {
            return;
        }

        isOld = true;
        for (var i = 0; i < ChildCount; i++)
        {
            (GetChild(i) as RectTransform)?.MarkOld();
        }
    }
}
