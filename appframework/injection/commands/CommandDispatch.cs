using System.Collections;
using Zell.Engine.Scenes;

namespace Orvane.Injection;

/// <summary>Names a command class in a scene.</summary>
public abstract class NamespaceCommandBehaviour : Behaviour
{
    public string CommandNamespace { get; set; } = "";

    public string CommandName { get; set; } = "";
}

/// <summary>Lets a scene dispatch a command.</summary>
public class CommandDispatch : NamespaceCommandBehaviour
{
    private Type? commandType;

    public void DispatchCommand() => DispatchCommand([]);

    public void DispatchCommand(params object[] parameters) => CommanderUtils.DispatchCommand(
        commandType ?? throw new CommandException($"There is no command registered for the type {CommandNamespace}.{CommandName}."),
        parameters);

    protected override void OnAwake() => commandType = TypeUtils.GetType(CommandNamespace, CommandName);
}

/// <summary>Dispatches its command some time after it was switched on.</summary>
public class TimedCommandDispatch : CommandDispatch
{
    /// <summary>Seconds.</summary>
    public float Timer { get; set; }

    protected override void OnEnable() => StartRoutine(DispatchLater());

    private IEnumerator DispatchLater()
    {
        yield return new WaitSeconds(Timer);
        DispatchCommand();
    }
}
