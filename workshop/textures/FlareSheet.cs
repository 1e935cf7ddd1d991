using Zell.Clankers.Rendering;

namespace Zell.Clankers.Workshop;

/// <summary>What light leaves in a lens, in four fields: a soft glow, a ring, a disc of six corners, and rays.</summary>
internal sealed class FlareSheet : TextureRecipe
{
    public int Size { get; set; } = 256;

    public override TextureData Make() => Grey(Size, Size, (u, v) =>
    {
        // Rows are counted from the top.
        var field = (v >= 0.5f ? 0 : 2) + (u >= 0.5f ? 1 : 0);
        float x = (u * 2 % 1 * 2) - 1, y = (v * 2 % 1 * 2) - 1;
        var far = MathF.Sqrt((x * x) + (y * y));
        var angle = MathF.Atan2(y, x);
        var fade = Math.Clamp((1 - far) * 4, 0, 1);
        return fade * field switch
        {
            0 => MathF.Pow(MathF.Max(0, 1 - far), 2.5f),
            1 => MathF.Exp(MathF.Pow((far - 0.78f) / 0.05f, 2) * -1) * 0.8f,
            2 => Math.Clamp((0.8f - (far * MathF.Cos((((angle + MathF.PI) % (MathF.PI / 3)) - (MathF.PI / 6))))) * 24, 0, 1) * (0.35f + (far * 0.5f)),
            _ => MathF.Exp(-far * 5) + (MathF.Pow(MathF.Abs(MathF.Cos(angle * 4)), 60) * MathF.Exp(-far * 3.2f)),
        };
    });
}
