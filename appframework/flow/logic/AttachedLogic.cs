using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

/// <summary>
/// Calls the logic of a state. What a logic throws is logged with its name and goes no further: a state that stopped in the
/// middle of a change would hold up the whole machine.
/// </summary>
internal sealed class AttachedLogic(IStateLogic logic, State state)
{
    public IStateLogic Logic => logic;

    public void Attach(IReadOnlyDictionary<string, State.StateConfigItem> config)
    {
        Call(
            static (logic, config) => StateMachineStateConfigRegistry.AssignStateConfig(config, logic),
            config,
            nameof(StateMachineStateConfigRegistry.AssignStateConfig));
        Call(static (logic, state) => logic.StateAttached(state), state, nameof(logic.StateAttached));
    }

    public void Enter(int inPortIndex) => Call(static (logic, port) => logic.StateEnter(port), inPortIndex, nameof(logic.StateEnter));

    public void Signal(int inPortIndex, bool isEntry) => Call(
        static (logic, signal) => logic.StateSignalReceived(signal.inPortIndex, signal.isEntry),
        (inPortIndex, isEntry),
        nameof(logic.StateSignalReceived));

    public void Update() => Call(static (logic, _) => logic.StateUpdate(), 0, nameof(logic.StateUpdate));

    public void Exit(int? exitPoint) => Call(static (logic, port) => logic.StateExit(port), exitPoint, nameof(logic.StateExit));

    private void Call<T>(Action<IStateLogic, T> step, T argument, string name)
    {
        try
        {
            step(logic, argument);
        }
        catch (Exception exception)
        {
            EngineLog.Uncaught($"{logic.GetType().Name}, the logic of the state '{state.Name}', failed in {name}.", exception);
        }
    }
}
