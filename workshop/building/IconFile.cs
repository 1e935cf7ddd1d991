using Zell.Clankers.Ui;

namespace Zell.Clankers.Workshop;

/// <summary>The icon of the game as Windows wants it for a program's file: one picture for each size in which it is shown.</summary>
internal static class IconFile
{
    private const int HeadSize = 6;
    private const int EntrySize = 16;

    private static readonly int[] Sizes = [16, 24, 32, 48, 256];

    public static byte[] Make()
    {
        var pictures = Array.ConvertAll(Sizes, size => GameIcon.Draw(size).ToPng());
        var file = new MemoryStream();
        using var writer = new BinaryWriter(file);
        writer.Write((short)0);
        writer.Write((short)1);   // an icon, no pointer
        writer.Write((short)Sizes.Length);
        var place = HeadSize + (Sizes.Length * EntrySize);
        for (var i = 0; i < Sizes.Length; i++)
        {
            writer.Write((byte)Sizes[i]);   // 0 stands for 256
            writer.Write((byte)Sizes[i]);
            writer.Write((short)0);         // no list of colours
            writer.Write((short)1);         // planes
            writer.Write((short)32);        // bits of a pixel
            writer.Write(pictures[i].Length);
            writer.Write(place);
            place += pictures[i].Length;
        }

        Array.ForEach(pictures, writer.Write);
        return file.ToArray();
    }
}
