namespace Orvane.Flow;

/// <summary>What a state does. The state's loadable brings it; the state calls it.</summary>
public interface IStateLogic
{
    /// <summary>Each time the state has loaded. Its configuration is set by then.</summary>
    void StateAttached(IStateLogicInterface owner);

    /// <summary>The state becomes active, entered first through this input port.</summary>
    void StateEnter(int inPortIndex);

    /// <summary>A signal arrived at an input port; also, marked as entry, for each port through which the state was entered.</summary>
    void StateSignalReceived(int inPortIndex, bool isEntry);

    /// <summary>Each frame while the state is active, before its children.</summary>
    void StateUpdate();

    /// <summary>The state stops being active. Its children have been told before.</summary>
    /// <param name="exitPoint">The output port by which it leaves; none if its parent sent it away.</param>
    void StateExit(int? exitPoint);
}
