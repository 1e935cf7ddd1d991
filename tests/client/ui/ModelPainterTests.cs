using System.Numerics;
using Zell.Clankers.Rendering;
using Zell.Clankers.Ui;

namespace Zell.Clankers.Tests.Ui;

public class ModelPainterTests
{
    [Fact]
    public void ARedThingIsRedInItsPicture()
    {
        var block = Models.MakeBlock(colour: 0xFF2020E0, surface: 0);

        var pixels = new ModelPainter(32, 32).Paint([new PicturePart(block, Matrix4x4.Identity, default)]);

        var (red, blue) = (pixels[((16 * 32) + 16) * 4], pixels[(((16 * 32) + 16) * 4) + 2]);
        Assert.True(red > 2 * blue, $"Red {red}, blue {blue}.");
    }
}
