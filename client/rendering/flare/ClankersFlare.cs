using System.Numerics;
using Zell.Engine.Content;

namespace Zell.Clankers.Rendering;

/// <summary>How the fields of a flare's texture lie.</summary>
public enum TextureLayout
{
    OneLargeFourSmall = 0,
    OneLargeTwoMediumEightSmall = 1,
    OneTexture = 2,
    Grid2X2 = 3,
}

/// <summary>One spot of light in the lens.</summary>
public sealed class FlareElement
{
    /// <summary>The field of the texture.</summary>
    public int textureIndex;

    /// <summary>On the line from the sun, 0, through the middle of the picture, 1.</summary>
    public float position;

    public float size = 1;

    public Vector4 color = Vector4.One;

    /// <summary>Takes on the colour of the sun.</summary>
    public bool useLightColor;
}

/// <summary>What the sun leaves in the lens.</summary>
public sealed class ClankersFlare : DataAsset
{
    /// <summary>The key of a texture in the content.</summary>
    public string flareTexture = "";

    public TextureLayout textureLayout = TextureLayout.OneTexture;

    public FlareElement[] flareElements = [];

    public int ElementsCount => flareElements.Length;

    public FlareElement GetElementAtIndex(int index) => flareElements[index];

    /// <summary>The element's part of the texture: left, bottom, width, height.</summary>
    /// <exception cref="IndexOutOfRangeException">There is no such field.</exception>
    public Vector4 GetTextureRect(FlareElement element)
    {
        var whole = new Vector4(0, 0, 1, 1);
        var upper = new Vector4(0, 0.5f, 1, 0.5f);
        var index = element.textureIndex;
        return textureLayout switch
        {
            TextureLayout.OneTexture => whole,
            TextureLayout.OneLargeFourSmall => index == 0 ? upper : Cell(new Vector4(0, 0, 1, 0.5f), 2, 2, index - 1),
            TextureLayout.OneLargeTwoMediumEightSmall => index switch
            {
                0 => upper,
                1 or 2 => Cell(new Vector4(0, 0, 0.5f, 0.5f), 1, 2, index - 1),
                _ => Cell(new Vector4(0.5f, 0, 0.5f, 0.5f), 2, 4, index - 3),
            },
            TextureLayout.Grid2X2 => Cell(whole, 2, 2, index),
            _ => throw new ArgumentOutOfRangeException(nameof(element), textureLayout, "There is no such layout."),
        };
    }

    /// <summary>Cells are counted from the upper left.</summary>
    private static Vector4 Cell(Vector4 of, int columns, int rows, int index)
    {
        if (index < 0 || index >= columns * rows)
        {
            throw new IndexOutOfRangeException("Texture index out of bounds");
        }

        var (width, height) = (of.Z / columns, of.W / rows);
        return new Vector4(of.X + (width * (index % columns)), of.Y + of.W - (height * ((index / columns) + 1)), width, height);
    }
}
