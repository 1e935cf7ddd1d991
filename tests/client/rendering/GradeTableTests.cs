/*
 * Checks colour grading without a window, both through the lookup table that GradeTable.Make
 * builds and Read samples and through single components, whose Grade maps one colour to another.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Tests.Rendering;

public sealed class GradeTableTests
{
    [Theory]
    [InlineData(32, 1024)]
    [InlineData(16, 256)]
    public void ATableWithoutComponentsChangesNothing(int size, int width)
    {
        // The width is the square of the size and the height is the size itself, so 32 gives 1024
        // by 32.
        var table = GradeTable.Make([], size);
        var colour = new Vector3(0.21f, 0.5f, 0.83f);

        Assert.Equal((width, size), (table.Width, table.Height));
        Assert.True(Vector3.Distance(colour, GradeTable.Read(table, colour)) < 0.01f);
    }

    [Fact]
    public void EachKindOfGradingDoesWhatItsNameSays()
    {
        var grey = new Vector3(0.2f);
        var red = new Vector3(0.6f, 0.1f, 0.1f);
        var warm = new WhiteBalance { temperature = { Value = 60 } }.Grade(grey);
        Assert.True(warm.X > grey.X && warm.Z < grey.Z);

        var pale = new ColorAdjustments { saturation = { Value = -100 } }.Grade(red);
        Assert.Equal(pale.X, pale.Y, 4);
        // 120 degrees are a third of the colour circle, which takes red to green.
        var green = new ColorAdjustments { hueShift = { Value = 120 } }.Grade(red);
        Assert.True(green.Y > green.X && green.Y > green.Z, $"{green}");
        Assert.True(new ColorCurves().Grade(red) is var same && Vector3.Distance(same, red) < 0.01f, $"{new ColorCurves().Grade(red)}");

        // Shadows must act on dark tones alone: 0.02 becomes 0.04 while 0.98 stays.
        var lit = new ShadowsMidtonesHighlights { shadows = { Value = new Vector4(1, 1, 1, 1) } };
        Assert.Equal(0.04f, lit.Grade(new Vector3(0.02f)).X, 2);
        Assert.Equal(0.98f, lit.Grade(new Vector3(0.98f)).X, 2);
    }
}
