using System.Numerics;
using SkiaSharp;
using Zell.Engine.Canvas;
using Zell.Engine.Desktop;
using Zell.Engine.Maths;
using Zell.Engine.Storage;

namespace Zell.Clankers.Tests.Desktop;

/// <summary>Names in scripts that the game's own font lacks. No test needs a font of the machine.</summary>
public sealed class TextPartTests
{
    private static readonly SKTypeface Own = Fonts.Shared.Face(FontWeight.Bold);

    /// <summary>Hebrew letters are read from the right, numbers and other words in them from the left. Parts stand from left to right.</summary>
    [Theory]
    [InlineData("Ann Lee", "Ann Lee")]
    [InlineData("דני", "דני")]
    [InlineData("דני 99", "99|דני ")]
    [InlineData("99 דני", "99 |דני")]
    [InlineData("דני Dan Lee כהן", " כהן|Dan Lee|דני ")]
    [InlineData("Dan דני Lee", "Dan |דני| Lee")]
    [InlineData("علی ۱۳۷۰", "۱۳۷۰|علی ")]
    public void ALineIsReadFromItsOwnSide(string text, string expected) =>
        Assert.Equal(expected, string.Join('|', TextPart.Split(text, Own, new SystemFonts(), out _).Select(part => part.Text)));

    [Fact]
    public void ALetterIsFoundInTheFilesOfTheSystem()
    {
        using var folder = DataFolder.Temporary();
        using (var font = Own.OpenStream())
        {
            var bytes = new byte[font.Length];
            font.Read(bytes, bytes.Length);
            folder.Write("some/Font-Bold.TTF", bytes);
            folder.Write("broken.ttf", "no font");
        }

        var fonts = new SystemFonts(folder.Path, "/nowhere");
        Assert.False(fonts.TryFind('ß', out _) | fonts.TryFind('中', out _));
        Assert.True(SpinWait.SpinUntil(() => fonts.TryFind('ß', out _) & fonts.TryFind('中', out _), TimeSpan.FromSeconds(20)));
        Assert.True(fonts.TryFind('ß', out var found) && found!.FamilyName == Own.FamilyName);
        Assert.True(fonts.TryFind('中', out var none) && none is null);

        // Letters join only within one face, also if they are typed one after the other.
        SKTypeface? next = null;
        Assert.True(SpinWait.SpinUntil(() => fonts.TryFind('é', out next), TimeSpan.FromSeconds(20)));
        Assert.Same(found, next);
    }

    /// <summary>Whether or not this machine has a font for it.</summary>
    [Fact]
    public void ANameThatStandsStillMakesNoGarbage() => SkiaPainter.Draw(200, 40, painter =>
    {
        var line = new TextLine();
        Paint();
        Assert.True(SpinWait.SpinUntil(() => SystemFonts.Shared.TryFind('中', out _), TimeSpan.FromSeconds(20)));
        Paint();
        Assert.Equal(0, Allocations.Of(Paint));

        void Paint() => line.Paint(painter, "中 Ann", new Vector2(9, 20), new TextStyle(20), Color.White);
    });
}
