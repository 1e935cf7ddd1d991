/*
 * Checks which part of its texture a flare picks for an element's index under several layouts, and
 * that an index beyond the layout throws.
 */
using System.Numerics;
using Zell.Clankers.Rendering;

namespace Zell.Clankers.Tests.Rendering;

public sealed class LensFlareTests
{
    /// <summary>
    /// A field is x, y, width and height in parts of the texture. With one texture the index plays
    /// no part, so 7 still gives the whole; a grid of two by two ends at 3.
    /// </summary>
    [Theory]
    [InlineData(TextureLayout.OneTexture, 7, "0 0 1 1")]
    [InlineData(TextureLayout.OneLargeFourSmall, 0, "0 0.5 1 0.5")]
    [InlineData(TextureLayout.OneLargeFourSmall, 1, "0 0.25 0.5 0.25")]
    [InlineData(TextureLayout.OneLargeTwoMediumEightSmall, 2, "0 0 0.5 0.25")]
    [InlineData(TextureLayout.OneLargeTwoMediumEightSmall, 3, "0.5 0.375 0.25 0.125")]
    [InlineData(TextureLayout.Grid2X2, 3, "0.5 0 0.5 0.5")]
    [InlineData(TextureLayout.Grid2X2, 4, null)]
    public void EachLayoutHasItsFields(TextureLayout layout, int index, string? field)
    {
        var flare = new ClankersFlare { textureLayout = layout };
        var element = new FlareElement { textureIndex = index };
        if (field is null)
        {
            Assert.Equal("Texture index out of bounds", Assert.Throws<IndexOutOfRangeException>(() => flare.GetTextureRect(element)).Message);
            return;
        }

        // The invariant culture keeps 0.5 readable on machines that write decimals with a comma.
        var expected = field.Split(' ').Select(number => float.Parse(number, System.Globalization.CultureInfo.InvariantCulture)).ToArray();
        Assert.Equal(new Vector4(expected[0], expected[1], expected[2], expected[3]), flare.GetTextureRect(element));
    }
}
