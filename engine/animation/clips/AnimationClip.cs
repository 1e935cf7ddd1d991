using Zell.Engine.Content;
using Zell.Engine.Maths;

namespace Zell.Engine.Animation;

/// <summary>Numbers that change over time on an object and what hangs below it.</summary>
public sealed class AnimationClip : DataAsset
{
    /// <summary>In seconds.</summary>
    public float Length { get; set; } = 1;

    public bool Loops { get; set; }

    public List<ClipTrack> Tracks { get; set; } = [];
}

/// <summary>One number of a clip.</summary>
[Authored]
public sealed class ClipTrack
{
    /// <summary>The object, seen from the one that plays: "Panel/Title"; empty for that one itself.</summary>
    public string Path { get; set; } = "";

    /// <summary>
    /// "x", "y" (from the anchors, for a rectangle), "z", "turnX", "turnY", "turn" (degrees, the last about z), "scale", "scaleX",
    /// "scaleY", "alpha" (of its canvas group), "active" (above one half), or a number of a behaviour, such as "Image.FillAmount".
    /// </summary>
    public string Property { get; set; } = "";

    /// <summary>The value over seconds.</summary>
    public Curve Curve { get; set; } = Curve.Constant(0);
}
