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
    private uint toldTick;

    public override void OnCreate()
    {
        receivers = ExportSceneObject.GetAllInChildren<VehicleActionsReceiver>();
        status = GetComponentData<VehicleMechanicsStatus>();
    }

    public override void OnExport()
    {
        var before = status;
        status = GetComponentData<VehicleMechanicsStatus>().AsSeenAfter(before, HalcyonSession.EntityManager, ref toldTick);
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
    /// <param name="status">How it is now.</param>
    /// <param name="before">How it was seen last.</param>
    /// <param name="entities">The match.</param>
    /// <param name="toldTick">The newest tick that the server had told of by then.</param>
    public static VehicleMechanicsStatus AsSeenAfter(
        this VehicleMechanicsStatus status, in VehicleMechanicsStatus before, EntityManager entities, ref uint toldTick)
    {
        var airTimeOfJump = ActionsSystemLogic.MinAirTimeToListenAirActions;
        if (entities.HasSingleton<HcNetClientTime>())
        {
            // Whoever drove off a ledge, or was thrown up, may have left the ground right after that tick.
            var time = entities.Singleton<HcNetClientTime>();
            airTimeOfJump = MathF.Max(airTimeOfJump, (time.currentPredictionTick - toldTick + 0.5f) * entities.Singleton<HcTime>().fixedDeltaTime);
            toldTick = time.lastValidatedTick;
        }

        return status.ActionState switch
        {
            VehicleMechanicsActionStates.AirSpinExecution when !VehicleMechanicsStatusUtils.IsInTurnJumpState(before) =>
                status with { ActionState = VehicleMechanicsActionStates.Turn180Jump },
            VehicleMechanicsActionStates.None when before.ActionState != VehicleMechanicsActionStates.Jump
                && status.AirTimer - before.AirTimer >= airTimeOfJump =>
                status with { ActionState = VehicleMechanicsActionStates.Jump },
            _ => status,
        };
    }
}
