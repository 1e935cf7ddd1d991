/*
 * Puts a key on the canvas whose click builds a list on a second canvas, one order above its own.
 * Open makes that canvas, has Place choose the rectangle and Fill put scrolling rows into it, and
 * then shows the items; a clicked row leads through Chosen to Choose. The list field tells whether
 * it is open and has to be set before Place, which measures by it.
 */
using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Engine.Canvas;

/// <summary>A key that shows one of several words. Pressed, it lists them all, in front of everything, to choose another.</summary>
public sealed class DropDown : Button
{
    private const float RowHeight = 56;
    private const int MostRows = 7;

    private static readonly CanvasShape Arrow = new("s3.4 M5 9L12 16L19 9");

    private readonly TextLine line = new();
    private CanvasRoot? list;
    private IReadOnlyList<string> items = [];
    private int selected;

    public DropDown()
    {
        Icon = Arrow;
        Clicked += Open;
    }

    /// <summary>The player chose another: which one.</summary>
    public event Action<int>? Changed;

    public IReadOnlyList<string> Items
    {
        get => items;
        set
        {
            items = value;
            // Assigned again to fit the new items and renew the text: index 5 with three items
            // becomes 2. Changed is not raised.
            Selected = selected;
        }
    }

    /// <summary>The place of the word that is shown.</summary>
    public int Selected
    {
        get => selected;
        set
        {
            // The inner Max keeps the upper bound from being -1 without items, for which Clamp
            // would throw. Set Items first, as without them every index becomes 0.
            selected = Math.Clamp(value, 0, Math.Max(0, items.Count - 1));
            Text = items.Count == 0 ? "" : items[selected];
        }
    }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var face = Moulding.PaintKey(painter, box, Plastic, this);
        var color = Moulding.TextOn(Plastic, IsUsable);
        // The text ends 52 before the right edge, clear of the arrow centred 32 before it.
        line.Paint(painter, Text, face.Centre with { X = 20 }, new TextStyle(TextSize), color, TextAlign.Start, face.Width - 72);
        PaintIcon(painter, face.Centre with { X = face.Width - 32 }, 24, color);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // The list hangs on its own canvas, not below this key, so it has to be closed here.
        Close();
    }

    private void Open()
    {
        if (items.Count == 0 || list.OrNull() is not null)
        {
            return;
        }

        var own = Owner.GetInParents<CanvasRoot>()!;
        list = CanvasRoot.Create($"{Owner.Name}: list");
        (list.Order, list.TakesKeys) = (own.Order + 1, own.TakesKeys);
        var away = RectTransform.Create("Away", list.Owner).Fill().Owner.Add<Button>();
        (away.Plastic, away.LeadsBack, away.TakesFocus) = (Plastic.None, true, false);
        away.Clicked += Close;

        var rows = Fill(Place());
        rows.Chosen += Choose;
        rows.Show<Button, string>(items, static (row, text) => row.Text = text);
        if (Runtime.Current.Canvases.IsUsedWithKeys)
        {
            Runtime.Current.Canvases.FocusOn(rows.RowAt<Button>(selected));
        }
    }

    /// <summary>Below the key, or above it where there is more room.</summary>
    private RectTransform Place()
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        Rect.GetWorldCorners(corners);
        var scale = list!.ScaleFactor;
        var (left, foot, head) = (corners[0].X / scale, corners[0].Y / scale, corners[1].Y / scale);
        var height = Math.Min(items.Count, MostRows) * RowHeight;
        // Y goes up, so foot is the room below. Ten items want 7 * 56 = 392. With foot 300, head
        // 356 and a canvas 600 high, 300 is too little but more than the 244 above: the list goes
        // below, from y 0, cut to 296 and scrolled.
        var isBelow = foot >= height || foot >= list.Rect.Size.Y - head;
        var y = isBelow ? MathF.Max(0, foot - height - 4) : head + 4;
        height = isBelow ? foot - 4 - y : MathF.Min(height, list.Rect.Size.Y - y);
        var place = RectTransform.Create("List", list.Owner).PlaceAt(Vector2.Zero, new Vector2(left, y), new Vector2(Rect.Size.X, height));
        var panel = place.Owner.Add<Panel>();
        (panel.Color, panel.Radius, panel.HasShadow) = (Palette.Paper, 14, true);
        return place;
    }

    private ItemList Fill(RectTransform place)
    {
        var window = RectTransform.Create("Window", place.Owner).Fill();
        // Has to be the window's first child, which ScrollArea moves. Its width follows the
        // window; Grid sets its height.
        var grid = RectTransform.Create("Rows", window.Owner);
        (grid.AnchorMin, grid.AnchorMax, grid.SizeDelta) = (new Vector2(0, 1), Vector2.One, default);
        var layout = grid.Owner.Add<Grid>();
        (layout.Columns, layout.Cell, layout.Gap) = (1, new Vector2(0, RowHeight), 0);
        window.Owner.Add<ScrollArea>();

        var row = RectTransform.CreateTemplate("Row").Owner.Add<Button>();
        (row.Plastic, row.TextSize) = (Plastic.Flat, TextSize);
        var rows = grid.Owner.Add<ItemList>();
        rows.Template = row.Owner;
        return rows;
    }

    private void Choose(int index)
    {
        // Picking the word already shown only closes the list.
        Close();
        if (index != selected)
        {
            Selected = index;
            Changed?.Invoke(index);
        }
    }

    private void Close()
    {
        if (list.OrNull() is { } open)
        {
            list = null;
            open.Owner.Destroy();
            Runtime.Current.Canvases.FocusOn(this);
        }
    }
}
