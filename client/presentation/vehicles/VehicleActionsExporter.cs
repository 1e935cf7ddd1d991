using Zell.Clankers.Simulation;

namespace Zell.Clankers.Presentation;

/// <summary>Tells when a vehicle jumps, spins or drifts, also when it does the same once more.</summary>
public sealed class VehicleActionsExporter : HcEntitySceneObjectExporter
{
    private List<VehicleActionsReceiver> receivers = [];
    private VehicleMechanicsActionStates actionState;
    private float actionTime;

    public override void OnCreate()
    {
        receivers = ExportSceneObject.GetAllInChildren<VehicleActionsReceiver>();
        ReadAction();
    }

    public override void OnExport()
    {
        var (stateBefore, timeBefore) = (actionState, actionTime);
        ReadAction();
        if (actionState != stateBefore || actionTime > timeBefore)
        {
            foreach (var receiver in receivers)
            {
                receiver.ReceiveNewActionState(actionState);
            }
        }
    }

    private void ReadAction()
    {
        ref readonly var status = ref GetComponentData<VehicleMechanicsStatus>();
        (actionState, actionTime) = (status.ActionState, status.ActionTime);
    }
}
