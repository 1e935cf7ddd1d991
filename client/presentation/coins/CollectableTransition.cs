using System.Numerics;
using Zell.Engine.Maths;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>The flight of a coin to its place in a stack. It gets there in time even if the stack drives away.</summary>
/// <param name="coin">What flies.</param>
/// <param name="placer">Where to.</param>
/// <param name="duration">In seconds.</param>
/// <param name="height">How far it rises above the straight way.</param>
/// <param name="onFinished">Called when it has arrived, or was taken away before.</param>
internal struct CollectableTransition(Transform coin, CollectableStackPlacer placer, float duration, float height, Action? onFinished)
{
    private readonly Vector3 prevPosition = coin.Position;
    private readonly Quaternion prevRotation = coin.Rotation;
    private readonly Vector3 prevScale = coin.LocalScale;
    private float time;

    public readonly Transform Coin => coin;

    public readonly CollectableStackPlacer Placer => placer;

    public readonly Action? OnFinished => onFinished;

    /// <summary>Tells whether it had arrived before.</summary>
    public bool Update(float deltaTime)
    {
        var hasArrived = time >= duration;
        time += deltaTime;
        var way = duration > 0 ? Scalar.Saturate(time / duration) : 1;
        var rise = new Vector3(0, height * 4 * way * (1 - way), 0);
        coin.SetPose(Vector3.Lerp(prevPosition, placer.Position, way) + rise, Quaternion.Between(prevRotation, placer.Rotation, way));
        coin.LocalScale = Vector3.Lerp(prevScale, placer.OnStackScale, way);
        return hasArrived;
    }
}
