using Zell.Engine.Canvas;

namespace Zell.Clankers.Ui;

/// <summary>The parts of the collection.</summary>
public enum CollectionViewState
{
    Pilots = 0,
    Vehicles = 1,
    Podiums = 2,
    Tags = 3,
    Emotes = 4,
}

/// <summary>The tabs below the collection.</summary>
public sealed class CollectionBottomBarView : ViewBehaviour
{
    public UIButton pilotsButton = null!;
    public UIButton vehiclesButton = null!;
    public UIButton podiumsButton = null!;
    public UIButton tagsButton = null!;
    public UIButton emotesButton = null!;

    private UIButton[] Tabs => [pilotsButton, vehiclesButton, podiumsButton, tagsButton, emotesButton];

    public void SetCurrentState(CollectionViewState state)
    {
        for (var i = 0; i < Tabs.Length; i++)
        {
            (Tabs[i] as TabButton)!.IsCurrent = i == (int)state;
        }
    }

    public void LockButton(CollectionViewState state)
    {
        if (state is >= CollectionViewState.Pilots and <= CollectionViewState.Emotes)
        {
            Tabs[(int)state].IsInteractable = false;
        }
    }

    protected override void OnStart() => CheckRequiredAttributes();
}

/// <summary>A tab on ink: the current one is paper with a line below, a locked one is dim and has a lock.</summary>
public sealed class TabButton : UIButton
{
    private static readonly CanvasShape Lock = new(
        "s3 M7.6 11V8A4.4 4.4 0 0 1 16.4 8V11|s2 M5.4 11.4H18.6V20.4H5.4Z|+ M5.4 11.4H18.6V20.4H5.4Z|x2.6 M12 14.6V17.2");

    private static readonly Engine.Maths.Color Dim = Engine.Maths.Color.Hex(0x7F86AE);

    public bool IsCurrent { get; set; }

    protected override void Paint(ICanvasPainter painter, Box box)
    {
        var face = new Box(2, 0, box.Width - 4, box.Height - 4);
        if (IsCurrent)
        {
            painter.Fill(face, 18, Palette.Paper);
            painter.Fill(new Box(box.Centre.X - 20, face.Bottom - 14, 40, 7), 3, Palette.Tangerine);
        }

        PaintIcon(painter, box.Centre - new System.Numerics.Vector2(0, IsCurrent ? 6 : 2), 52, IsCurrent ? Palette.Ink : Dim);
        if (!IsUsable)
        {
            var corner = new System.Numerics.Vector2(box.Centre.X + 24, box.Centre.Y + 18);
            painter.Slice(corner, 16, 0, 360, Palette.Ink);
            painter.Save();
            painter.Transform(System.Numerics.Matrix3x2.CreateTranslation(corner - new System.Numerics.Vector2(12)));
            painter.Shape(Lock, Palette.QuietOnInk);
            painter.Restore();
        }

        if (ShowsFocus)
        {
            painter.Outline(face.Grown(5), 22, 4, Palette.Gold);
        }
    }
}
