using System.Numerics;
using Zell.Engine.Canvas;
using Zell.Engine.Maths;

namespace Zell.Clankers.Ui;

/// <summary>Where a camera stands and which way it looks.</summary>
public readonly record struct StagePose(Vector3 Position, Quaternion Rotation, float FieldOfView)
{
    private const float UsualHeight = 720;

    public static StagePose Lerp(in StagePose from, in StagePose to, float share) => share switch
    {
        <= 0 => from,
        >= 1 => to,
        _ => new StagePose(
            Vector3.Lerp(from.Position, to.Position, share),
            Quaternion.Slerp(from.Rotation, to.Rotation, share),
            from.FieldOfView + ((to.FieldOfView - from.FieldOfView) * share)),
    };

    /// <summary>How many units of a canvas a metre is at a distance of one metre.</summary>
    public float Reach => UsualHeight / 2 / MathF.Tan(FieldOfView * (MathF.PI / 360));

    /// <summary>The place on the ground that is seen at a point of a canvas, in units from its upper left corner.</summary>
    public Vector3 FindGround(Vector2 point, in ScreenFrame frame)
    {
        var (x, y) = ((point.X - (frame.Width / 2)) / Reach, ((frame.Height / 2) - point.Y) / Reach);
        var way = Vector3.Transform(new Vector3(x, y, 1), Rotation);
        return Position + (way * (Position.Y / MathF.Max(-way.Y, 0.01f)));
    }

    /// <summary>The other way: where a point of the world is seen.</summary>
    public Vector2 Project(Vector3 point, in ScreenFrame frame)
    {
        var way = Vector3.Transform(point - Position, Quaternion.Inverse(Rotation));
        var scale = Reach / MathF.Max(way.Z, 0.1f);
        return new Vector2((frame.Width / 2) + (way.X * scale), (frame.Height / 2) - (way.Y * scale));
    }
}

/// <summary>A view of the roof behind a screen, for each shape of it. A shape without one is shown as the wide one.</summary>
public sealed class StageView
{
    public StageCameraPlace Wide { get; set; } = new();

    public StageCameraPlace? Narrow { get; set; }

    public StageCameraPlace? Tall { get; set; }

    public StageCameraPlace? Low { get; set; }

    public StagePose PoseIn(in ScreenFrame frame) => (frame.Shape switch
    {
        ScreenShape.Narrow => Narrow,
        ScreenShape.Tall => Tall,
        ScreenShape.Low => Low ?? Tall,
        _ => Wide,
    } ?? Wide).PoseIn(frame);
}

public sealed class StageCameraPlace
{
    private PlaceFormula? height;

    public Vector3 From { get; set; }

    /// <summary>A point that the camera looks at, or sees at a height of the screen.</summary>
    public Vector3 To { get; set; }

    /// <summary>That height, from the top, such as "B-492". Without it the point is in the middle.</summary>
    public string ToHeight
    {
        get;
        set => height = PlaceFormula.Parse(field = value);
    } = "";

    /// <summary>In degrees, for 720 units of height. A higher screen shows more.</summary>
    public float FieldOfView { get; set; } = 34;

    public StagePose PoseIn(in ScreenFrame frame)
    {
        var pose = new StagePose(From, Quaternion.LookRotation(To - From, Vector3.UnitY), FieldOfView);
        if (height is null)
        {
            return pose;
        }

        var below = MathF.Atan((height.In(frame) - (frame.Height / 2)) / pose.Reach);
        return pose with { Rotation = pose.Rotation * Quaternion.AboutAxis(Vector3.UnitX, -below * (180 / MathF.PI)) };
    }
}
