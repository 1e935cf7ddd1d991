using System.Numerics;
using System.Runtime.InteropServices;

namespace Zell.Clankers.Rendering;

/// <summary>
/// Small flat pictures of one frame, drawn together. An opacity of 0 adds light instead of covering what is behind. Whoever
/// wants to be seen adds its pictures in every frame.
/// </summary>
public sealed class SpriteBatch
{
    private const int UsualCount = 2048;

    /// <summary>Dust and smoke thin out towards the camera: the way ahead must be seen through the own vehicle's.</summary>
    private const float NoPuffs = 2.2f;
    private const float AllPuffs = 6.5f;

    /// <summary>What is left of those right before what the picture is about, so many metres around its middle.</summary>
    private const float PuffsBeforeSubject = 0.35f;
    private const float SubjectRadius = 1.6f;

    /// <summary>The foot of a ball is tested against what is so many radii nearer to the eye, or the ground would cut it off in a line.</summary>
    private const float FootRoom = 3;

    private readonly List<Sprite> sprites = new(UsualCount);
    private SpriteCorner[] corners = new SpriteCorner[6 * UsualCount];

    private struct Sprite
    {
        public Vector3 Place;
        public Vector3 Right;
        public Vector3 Up;
        public Vector4 Colour;
        public SpriteKind Kind;
        public bool IsFlat;
        public float Turn;
        public float Distance;
    }

    public int Count => sprites.Count;

    /// <summary>Adds a picture that faces the camera. Balls are lit from above: they stay upright, and only their lumps turn.</summary>
    public void Add(SpriteKind kind, Vector3 place, float size, Vector3 colour, float opacity, float turn = 0) =>
        sprites.Add(new Sprite { Kind = kind, Place = place, Right = new Vector3(size, turn, 0), Colour = new Vector4(colour, opacity) });

    /// <summary>Adds a line of light that fades towards its start and always shows its broad side.</summary>
    public void AddStreak(Vector3 from, Vector3 to, float width, Vector3 colour, float opacity = 0) =>
        AddLine(SpriteKind.Streak, from, to, width, colour, opacity);

    /// <summary>Adds a stretch of a longer line, which always shows its broad side.</summary>
    public void AddBand(Vector3 from, Vector3 to, float width, Vector3 colour, float opacity = 0) =>
        AddLine(SpriteKind.Band, from, to, width, colour, opacity);

    /// <summary>Adds a picture that lies in the plane of two half axes, under all others.</summary>
    public void AddFlat(SpriteKind kind, Vector3 place, Vector3 right, Vector3 up, Vector3 colour, float opacity) =>
        sprites.Add(new Sprite
        {
            Kind = kind, Place = place, Right = right, Up = up, IsFlat = true, Colour = new Vector4(colour, opacity),
        });

    internal void Clear() => sprites.Clear();

    /// <summary>The triangles for one camera, far ones first.</summary>
    internal ReadOnlySpan<SpriteCorner> Build(Vector3 eye, Vector3 forward, Vector3 right, Vector3? subject = null)
    {
        var sight = (subject ?? eye) - eye;
        var all = CollectionsMarshal.AsSpan(sprites);
        foreach (ref var sprite in all)
        {
            sprite.Distance = sprite.IsFlat ? float.MaxValue : Vector3.Dot(sprite.Place - eye, forward);
        }

        all.Sort(static (a, b) => b.Distance.CompareTo(a.Distance));
        if (corners.Length < all.Length * 6)
        {
            corners = new SpriteCorner[all.Length * 12];
        }

        var up = Vector3.Cross(forward, right);
        var count = 0;
        foreach (ref readonly var sprite in all)
        {
            if (sprite.Distance > (sprite.Kind == SpriteKind.Puff ? NoPuffs : 0))
            {
                Write(Face(sprite, eye, right, up, sight), corners.AsSpan(count, 6));
                count += 6;
            }
        }

        return corners.AsSpan(0, count);
    }

    private void AddLine(SpriteKind kind, Vector3 from, Vector3 to, float width, Vector3 colour, float opacity) => sprites.Add(new Sprite
    {
        Kind = kind,
        Place = (from + to) / 2,
        Up = (to - from) / 2,
        Right = new Vector3(width, 0, 0),
        Colour = new Vector4(colour, opacity),
    });

    private static bool IsBall(SpriteKind kind) => kind is SpriteKind.Puff or SpriteKind.Fire;

    /// <summary>From 0 to 1, how much a ball at a place hides the end of a line of sight.</summary>
    private static float Hides(Vector3 place, float size, Vector3 sight)
    {
        var length = sight.Length();
        if (length < AllPuffs)
        {
            return 0;
        }

        var along = Vector3.Dot(place, sight) / length;
        var beside = (place - (sight * (along / length))).Length();
        return Math.Clamp(length - along, 0, 1) * Math.Clamp(SubjectRadius + size - beside, 0, 1);
    }

    private static Sprite Face(Sprite sprite, Vector3 eye, Vector3 right, Vector3 up, Vector3 sight)
    {
        if (sprite.IsFlat)
        {
            return sprite;
        }

        if (sprite.Kind is SpriteKind.Streak or SpriteKind.Band)
        {
            var across = Vector3.Cross(sprite.Up, sprite.Place - eye);
            sprite.Right = across / Math.Max(across.Length(), 1e-6f) * sprite.Right.X;
            return sprite;
        }

        if (sprite.Kind == SpriteKind.Puff)
        {
            sprite.Colour.W *= Math.Clamp((sprite.Distance - NoPuffs) / (AllPuffs - NoPuffs), 0, 1)
                * (1 - ((1 - PuffsBeforeSubject) * Hides(sprite.Place - eye, sprite.Right.X, sight)));
        }

        var size = sprite.Right.X;
        if (IsBall(sprite.Kind))
        {
            // The near side of the ball, not its middle: else the ground cuts it.
            var nearer = MathF.Min(size * 1.1f, sprite.Distance * 0.5f) / sprite.Distance;
            sprite.Place += (eye - sprite.Place) * nearer;
            size *= 1 - nearer;
        }

        var (sin, cos) = MathF.SinCos(IsBall(sprite.Kind) ? 0 : sprite.Right.Y);
        sprite.Turn = IsBall(sprite.Kind) ? MathF.Abs(sprite.Right.Y / MathF.Tau % 1) : 0;
        sprite.Right = ((right * cos) + (up * sin)) * size;
        sprite.Up = ((up * cos) - (right * sin)) * size;
        return sprite;
    }

    private static void Write(in Sprite sprite, Span<SpriteCorner> to)
    {
        ReadOnlySpan<(float X, float Y)> square = [(-1, -1), (1, -1), (1, 1), (-1, -1), (1, 1), (-1, 1)];
        var room = IsBall(sprite.Kind) ? sprite.Up.Length() * FootRoom : 0;
        for (var i = 0; i < to.Length; i++)
        {
            var (x, y) = square[i];
            var place = sprite.Place + (sprite.Right * x) + (sprite.Up * y);
            to[i] = new SpriteCorner(place, new Vector4(x, y, (float)sprite.Kind + (sprite.Turn * 0.99f), y < 0 ? room : 0), sprite.Colour);
        }
    }
}

/// <summary>What the shader gets: a place, a place in the picture with its kind and the room before it, and a colour.</summary>
[StructLayout(LayoutKind.Sequential)]
internal readonly record struct SpriteCorner(Vector3 Place, Vector4 Picture, Vector4 Colour)
{
    public const int Size = 44;
}
