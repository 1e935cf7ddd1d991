using Zell.Engine.Scenes;

namespace Orvane.Flow;

/// <summary>Base of logic that is a plain object.</summary>
public abstract class StateLogic : IStateLogic
{
    /// <summary>The state; none until the logic is attached.</summary>
    protected IStateLogicInterface Owner { get; private set; } = null!;

    public virtual void StateAttached(IStateLogicInterface owner) => Owner = owner;

    public virtual void StateEnter(int inPortIndex)
    {
    }

    public virtual void StateSignalReceived(int inPortIndex, bool isEntry)
    {
    }

    public virtual void StateUpdate()
    {
    }

    public virtual void StateExit(int? exitPoint)
    {
    }

    /// <summary>Sends a signal at the end of this frame's update; it is acted on in the next frame.</summary>
    public void StateSendSignal(int exitPoint) => Owner.SendSignal(exitPoint);

    /// <inheritdoc cref="StateSendSignal(int)"/>
    public void StateSendSignal(string exitPointName) => Owner.SendSignal(exitPointName);
}

/// <summary>Base of logic that lives on a scene object.</summary>
public abstract class StateLogicBehaviour : Behaviour, IStateLogic
{
    /// <inheritdoc cref="StateLogic.Owner"/>
    protected IStateLogicInterface StateOwner { get; private set; } = null!;

    public virtual void StateAttached(IStateLogicInterface owner) => StateOwner = owner;

    public virtual void StateEnter(int inPortIndex)
    {
    }

    public virtual void StateSignalReceived(int inPortIndex, bool isEntry)
    {
    }

    public virtual void StateUpdate()
    {
    }

    public virtual void StateExit(int? exitPoint)
    {
    }

    /// <inheritdoc cref="StateLogic.StateSendSignal(int)"/>
    public void StateSendSignal(int exitPoint) => StateOwner.SendSignal(exitPoint);

    /// <inheritdoc cref="StateLogic.StateSendSignal(int)"/>
    public void StateSendSignal(string exitPointName) => StateOwner.SendSignal(exitPointName);
}
