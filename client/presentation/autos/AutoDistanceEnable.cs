/*
 * While active, it switches each target on if it is nearer than maxDistance and off if not, on
 * every update.
 */
using System.Numerics;
using Zell.Engine.Scenes;

namespace Zell.Autos;

/// <summary>Switches on what is near.</summary>
public sealed class AutoDistanceEnable : AutoBehaviour
{
    public SceneObject[] targets = [];

    public float maxDistance = 10;

    private float sqrMaxDistance;

    /// <summary>
    /// Squared once, so the comparison needs no root; a maxDistance changed later has no effect.
    /// </summary>
    protected override void OnStart() => sqrMaxDistance = maxDistance * maxDistance;

    protected override void OnUpdate()
    {
        for (var i = 0; active && i < targets.Length; i++)
        {
            targets[i].SetActive(Vector3.DistanceSquared(targets[i].Transform.Position, Transform.Position) < sqrMaxDistance);
        }
    }
}
