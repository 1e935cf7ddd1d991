using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Turns its object about the vertical for ever.</summary>
public sealed class Turning : Behaviour
{
    public float degreesPerSecond = 40;

    protected override void OnUpdate() =>
        Transform.LocalRotation = Quaternion.AboutAxis(Vector3.UnitY, (float)(Runtime.Current.Time.Now * degreesPerSecond % 360));
}
