using System.Numerics;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>Shows a thing in several versions: one for the eye nearby, simpler ones for the distance.</summary>
public sealed class LevelOfDetailGroup : Behaviour
{
    /// <summary>From near to far. Distances count as in the usual field of view; the picture's quality stretches them.</summary>
    public DetailLevel[] Levels { get; set; } = [];

    protected override void OnStart() => Assign(IsRunning);

    protected override void OnEnable() => Assign(isGrouped: true);

    protected override void OnDisable() => Assign(isGrouped: false);

    private void Assign(bool isGrouped)
    {
        for (var i = 0; i < Levels.Length; i++)
        {
            var end = i + 1 < Levels.Length ? Levels[i + 1].From : float.PositiveInfinity;
            foreach (var shown in Levels[i].Objects)
            {
                foreach (var renderer in shown.GetAllInChildren<MeshRenderer>(includeInactive: true))
                {
                    renderer.SeenAt = isGrouped ? new DetailRange(Transform, Levels[i].From, end) : null;
                }
            }
        }
    }
}

[Authored]
public sealed class DetailLevel
{
    /// <summary>In metres.</summary>
    public float From { get; set; }

    /// <summary>What is seen there, with all that hangs below.</summary>
    public SceneObject[] Objects { get; set; } = [];
}

/// <summary>The distances from which something is seen. All versions of a thing measure from the same place.</summary>
internal sealed record DetailRange(Transform Centre, float From, float To)
{
    public bool IsSeenFrom(Vector3 eye, float zoom) => Vector3.Distance(Centre.Position, eye) * zoom is var distance && distance >= From && distance < To;
}
