using Zell.Clankers.Simulation;
using Zell.Engine.Entities;
using Zell.Halcyon.Net;
using Zell.Halcyon.Session;

namespace Zell.Clankers.Presentation;

/// <summary>Tells when a vehicle jumps, spins or drifts, also when it does the same once more.</summary>
public sealed class VehicleActionsExporter : HcEntitySceneObjectExporter
{
    private List<VehicleActionsReceiver> receivers = [];
    private VehicleMechanicsStatus status;

    public override void OnCreate()
    {
        receivers = ExportSceneObject.GetAllInChildren<VehicleActionsReceiver>();
        status = GetComponentData<VehicleMechanicsStatus>();
    }

    public override void OnExport()
    {
        var before = status;
        status = GetComponentData<VehicleMechanicsStatus>().AsSeenAfter(before, HalcyonSession.EntityManager);
        if (status.ActionState != before.ActionState || status.ActionTime > before.ActionTime)
        {
            foreach (var receiver in receivers)
            {
                receiver.ReceiveNewActionState(status.ActionState);
            }
        }
    }
}

internal static class VehicleMechanicsStatusLooks
{
    /// <summary>
    /// At a server the jumps of others are over before one hears of them. What follows gives them away: a spin that only a turn jump begins,
    /// or more time in the air than has passed.
    /// </summary>
    public static VehicleMechanicsStatus AsSeenAfter(
        this VehicleMechanicsStatus status, in VehicleMechanicsStatus before, EntityManager entities) => status.ActionState switch
    {
        VehicleMechanicsActionStates.AirSpinExecution when !VehicleMechanicsStatusUtils.IsInTurnJumpState(before) =>
            status with { ActionState = VehicleMechanicsActionStates.Turn180Jump },
        VehicleMechanicsActionStates.None when before.ActionState != VehicleMechanicsActionStates.Jump
            && status.AirTimer - before.AirTimer >= GetAirTimeOfJump(entities) =>
            status with { ActionState = VehicleMechanicsActionStates.Jump },
        _ => status,
    };

    /// <summary>Whoever drove off a ledge, or was thrown up, may have been in the air for all the ticks that a client foretells.</summary>
    private static float GetAirTimeOfJump(EntityManager entities)
    {
        var foretold = entities.HasSingleton<HcNetClientTime>() ? entities.Singleton<HcNetClientTime>().GetPredictedTicksAheadOfServer() : 0;
        return MathF.Max(ActionsSystemLogic.MinAirTimeToListenAirActions, (foretold + 1.5f) * entities.Singleton<HcTime>().fixedDeltaTime);
    }
}
