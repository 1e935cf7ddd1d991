/*
 * Lays flat bands on the ground behind an object while IsEmitting is set. Each late update first
 * lets Follow extend or close the track, then draws the marks younger than Life. Marks sit in a
 * ring of 64, so a long track overwrites its oldest ones. The next mark starts at last, and null
 * there means that no track is open.
 */
using System.Numerics;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>The dark track of a wheel, drawn while it slides and gone some seconds later.</summary>
public sealed class SkidTrail : Behaviour
{
    private const float Life = 4;
    private const float Step = 0.4f;
    private const float AboveGround = 0.05f;

    /// <summary>So many marks at each end of a track are lighter.</summary>
    private const float SoftEnd = 4;

    private static readonly Vector3 Ink = new(0.12f, 0.09f, 0.2f);

    private readonly Mark[] marks = new Mark[64];
    private int next;
    private int length;
    private Vector3? last;

    private record struct Mark(Vector3 Middle, Vector3 Along, float Drawn, float Strength);

    public bool IsEmitting { get; set; }

    public float Width { get; set; } = 0.17f;

    /// <summary>Forgets all marks.</summary>
    public void Clear()
    {
        Array.Clear(marks);
        last = null;
    }

    protected override void OnLateUpdate()
    {
        var now = (float)Runtime.Current.Time.Now;
        Follow(now);
        var sprites = RenderWorld.Current.Sprites;
        foreach (ref readonly var mark in marks.AsSpan())
        {
            var left = 1 - ((now - mark.Drawn) / Life);
            // Slots not yet written are all zero. Early in a run their age alone would let them
            // through, and normalising a zero cross product gives NaN.
            if (left > 0 && mark.Along != default)
            {
                var across = Vector3.Normalize(Vector3.Cross(Vector3.UnitY, mark.Along)) * Width;
                // Holds steady until left falls below 1 / 2.2, about 2.2 seconds in, then fades
                // evenly to nothing.
                var opacity = 0.5f * mark.Strength * MathF.Min(1, 2.2f * left);
                sprites.AddFlat(SpriteKind.Band, mark.Middle, across, mark.Along, Ink, opacity);
            }
        }
    }

    private void Follow(float now)
    {
        var place = Transform.Position + new Vector3(0, AboveGround, 0);
        if (!IsEmitting)
        {
            End();
        }
        else if (last is not { } from)
        {
            last = place;
        }
        else if (Vector3.DistanceSquared(from, place) > Step * Step)
        {
            length++;
            // Starts where the previous mark ended, however far one frame went, so the track has
            // no gaps. The first four get 0.25, 0.5, 0.75 and 1.
            marks[next++ % marks.Length] = new Mark((from + place) / 2, (place - from) / 2, now, MathF.Min(1, length / SoftEnd));
            last = place;
        }
    }

    /// <summary>A track begins and ends softly. One that is hardly begun is hardly seen.</summary>
    private void End()
    {
        // Goes back from the newest mark, which drops to 0.25. Min keeps the soft start of a short
        // track: with two marks, both end at 0.25.
        for (var i = 1; i <= Math.Min(length, (int)SoftEnd); i++)
        {
            ref var mark = ref marks[(next - i) % marks.Length];
            mark.Strength = MathF.Min(mark.Strength, i / SoftEnd);
        }

        (last, length) = (null, 0);
    }
}
