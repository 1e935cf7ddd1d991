using System.Numerics;
using Zell.Engine;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Turns its object a little to and fro about the vertical, so that a picture without action lives.</summary>
public sealed class Swaying : Behaviour
{
    /// <summary>To each side.</summary>
    public float degrees = 5;

    /// <summary>For the way there and back.</summary>
    public float seconds = 20;

    protected override void OnUpdate()
    {
        var turn = MathF.Sin((float)(Runtime.Current.Time.Now % seconds) * MathF.Tau / seconds);
        Transform.LocalRotation = Quaternion.AboutAxis(Vector3.UnitY, turn * degrees);
    }
}
