using System.Numerics;
using Zell.Clankers.Collections;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>How rare something is: its word, and as many studs as its rank.</summary>
public sealed class RarityChip : Chip
{
    private const float StudStep = 18;
    private const float StudRadius = 7;

    private static readonly Color[] Colors =
        [Palette.QuietOnInk, Palette.Good, Color.Hex(0xB892FF), Color.Hex(0xFF7FA6), Palette.Gold];

    private static readonly Color[] Grounds =
        [Color.Hex(0xCFE8F7), Color.Hex(0xD6F0DB), Color.Hex(0xE6DAFB), Color.Hex(0xFFDCE7), Color.Hex(0xFFEDC0)];

    private int studs;

    /// <summary>What pictures of such things lie on.</summary>
    public static Color GroundOf(VehicleRarity rarity) => Grounds[Math.Clamp((int)rarity, 0, Grounds.Length - 1)];

    public void Show(VehicleRarity rarity)
    {
        studs = Math.Clamp((int)rarity, 0, Colors.Length - 1) + 1;
        Color = Colors[studs - 1];
        RoomBefore = (studs * StudStep) + 6;
    }

    protected override void PaintFront(ICanvasPainter painter, Vector2 start)
    {
        for (var i = 0; i < studs; i++)
        {
            painter.Slice(start + new Vector2(StudRadius + (i * StudStep), 0), StudRadius, 0, 360, Color);
        }
    }
}
