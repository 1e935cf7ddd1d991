using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>The place of one coin in a stack.</summary>
internal readonly record struct CollectableStackPlacer(
    Transform Target, Vector3 OnStackPositionOffset, Quaternion OnStackRotationOffset, Vector3 OnStackScale)
{
    public Vector3 Position => Target.Position + Vector3.Transform(OnStackPositionOffset, Target.Rotation);

    public Quaternion Rotation => Target.Rotation * OnStackRotationOffset;

    public void PlaceTransform(Transform coin)
    {
        coin.SetPose(Position, Rotation);
        coin.LocalScale = OnStackScale;
    }
}
