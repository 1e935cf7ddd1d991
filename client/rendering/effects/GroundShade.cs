using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>The soft dark patch under a thing, which makes it stand on the ground. It grows and fades as the thing rises.</summary>
[UpdateOrder(50)]
public sealed class GroundShade : Behaviour
{
    private const float Highest = 3;

    private static readonly Vector3 Ink = new(0.10f, 0.07f, 0.16f);

    /// <summary>Half the width and length of the thing.</summary>
    public Vector2 Reach { get; set; } = new(0.62f, 0.62f);

    /// <summary>The height of the ground, seen from the object.</summary>
    public float Ground { get; set; }

    /// <summary>How far above the ground the thing is.</summary>
    public float Height { get; set; }

    public float Strength { get; set; } = 0.62f;

    protected override void OnLateUpdate()
    {
        if (Height >= Highest)
        {
            return;
        }

        var right = Vector3.Normalize(Transform.Right with { Y = Height > 0.1f ? 0 : Transform.Right.Y });
        var forward = Vector3.Normalize(Transform.Forward with { Y = Height > 0.1f ? 0 : Transform.Forward.Y });
        var scale = Transform.WorldScale.X;
        var at = Transform.Position + (Vector3.UnitY * ((Ground * scale) - Height + 0.06f));
        var reach = (Reach * scale) + new Vector2(Height * 0.2f);
        var opacity = Strength / (1 + (Height * 1.5f));
        RenderWorld.Current.Sprites.AddFlat(SpriteKind.Shade, at, right * reach.X, forward * reach.Y, Ink, opacity);
    }
}
