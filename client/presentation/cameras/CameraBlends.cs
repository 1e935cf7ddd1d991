using Zell.Engine.Content;

namespace Zell.Clankers.Presentation;

/// <summary>How long the picture takes to pass from one virtual camera to another.</summary>
public sealed class CameraBlends : DataAsset
{
    /// <summary>In seconds, for all that <see cref="blends"/> does not name.</summary>
    public float defaultTime = 0.5f;

    public CameraBlend[] blends = [];

    public float TimeFrom(VirtualCamera from, VirtualCamera to)
    {
        foreach (var blend in blends)
        {
            if (blend.Names(from, to))
            {
                return blend.time;
            }
        }

        return defaultTime;
    }
}

/// <summary>One way from camera to camera, by the names of their scene objects; without a name it holds for all.</summary>
[Authored]
public sealed class CameraBlend
{
    public string? from;

    public string? to;

    /// <summary>In seconds; 0 is a cut.</summary>
    public float time;

    internal bool Names(VirtualCamera a, VirtualCamera b) => (from is null || from == a.Owner.Name) && (to is null || to == b.Owner.Name);
}
