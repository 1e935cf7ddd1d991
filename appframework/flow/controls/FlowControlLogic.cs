using Orvane.Core;
using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>Listens to a control of the screen around its state while the state is active.</summary>
/// <param name="dataKey">Where the screen keeps its controls of this kind.</param>
/// <param name="connector">The name of the class that puts them there.</param>
/// <param name="kind">What messages call the control.</param>
public abstract class FlowControlLogic<T>(string dataKey, string connector, string kind) : StateLogic
    where T : class
{
    /// <summary>The control; none while the state is not active, or if it was not found.</summary>
    protected T? AttachedControl { get; private set; }

    /// <summary>The name of the control's object.</summary>
    protected abstract string ControlName { get; }

    public override void StateEnter(int inPortIndex)
    {
        if (Owner.GetDynamicDataKeyed(dataKey) is not { } controls)
        {
            EngineLog.Error(NothingRegistered(connector));
        }
        else if (controls.TryGetValue(ControlName, out var control) && Presence.IsPresent(control) && control is T found)
        {
            AttachedControl = found;
            Listen(found);
        }
        else
        {
            EngineLog.Error($"State mapped to {kind} {ControlName} cannot find {kind}!");
        }
    }

    public override void StateExit(int? exitPoint)
    {
        if (AttachedControl is not null)
        {
            StopListening(AttachedControl);
            AttachedControl = null;
        }
    }

    internal static string NothingRegistered(string connector) =>
        $"State mapped to {connector}, but cannot find any! {connector} requires that one object of your scene or prefab "
        + "has a component of type DynamicDataAutoRegisterBehaviour";

    protected abstract void Listen(T control);

    protected abstract void StopListening(T control);
}
