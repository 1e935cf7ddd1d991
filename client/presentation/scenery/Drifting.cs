using System.Numerics;
using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Moves steadily, and begins anew on the other side when it is far from where it started.</summary>
public sealed class Drifting : Behaviour
{
    private Vector3 start;

    /// <summary>Metres a second.</summary>
    public Vector3 Speed { get; set; }

    public float Reach { get; set; } = 100;

    protected override void OnAwake() => start = Transform.LocalPosition;

    protected override void OnUpdate()
    {
        var way = Transform.LocalPosition - start + (Speed * Runtime.Current.Time.DeltaTime);
        Transform.LocalPosition = start + (way.Length() > Reach ? -way : way);
    }
}
