using System.Numerics;
using Zell.Clankers.Simulation;
using Zell.Engine.Physics;

namespace Zell.Clankers.Presentation;

/// <summary>Dresses a vehicle in the colours of its side, and lets it shade the ground below it.</summary>
public sealed class VehicleLooksExporter : HcEntitySceneObjectExporter
{
    private const float FarthestGround = 6;

    private static readonly CollisionFilter Ground = new((uint)PhysicsCategories.Everything, (uint)PhysicsCategories.Level);

    private VehicleModel? model;
    private Side side;

    /// <summary>The latest one: a vehicle keeps its colours while the curtain closes over a match that the player has left.</summary>
    private TeamComponent.Team viewer;

    public override void OnCreate() => model = ExportSceneObject.Get<VehicleModel>();

    public override void OnExport()
    {
        if (model is null)
        {
            return;
        }

        viewer = HalcyonSession.GetSessionState<GamemodePresentationState>()?.GlobalObserverTeam is { } team and not TeamComponent.Team.None ? team : viewer;
        if (Sides.Of(GetComponentData<TeamComponent>().Value, viewer) is var now && now != side)
        {
            model.SetSide(side = now);
        }

        var from = GetComponentData<Translation>().Value;
        var down = new RayInput(from, from - new Vector3(0, FarthestGround, 0), Ground);
        var physics = HalcyonSession.SimulationWorld.System<PhysicsBuildSystem>().PhysicsWorld;
        model.SetGroundDistance(physics.RayCast(down, out var hit) ? hit.Fraction * FarthestGround : FarthestGround);
    }
}
