/*
 * Registering binds the dispatcher and builds it at once, so that the same object can also be
 * bound as the pool. Its command classes are registered later, when the container is initialised.
 * CommanderUtils serves callers that know no container: it searches those of all contexts.
 */
namespace Orvane.Injection;

/// <summary>Gives a container a <see cref="CommandDispatcher"/>.</summary>
public class CommanderContainerExtension : IContainerExtension
{
    public void Init(InjectionContainer container) => container.GetCommandDispatcher().Init();

    public void OnRegister(InjectionContainer container)
    {
        container.Bind<ICommandDispatcher>().ToSingleton<CommandDispatcher>();
        // Resolving here needs the binding above, and runs the dispatcher's constructor, which
        // registers the EventCallerContainerExtension in the same container.
        container.Bind<ICommandPool>().ToInstance((ICommandPool)container.GetCommandDispatcher());
    }

    public void OnUnregister(InjectionContainer container)
    {
        container.Unbind<ICommandDispatcher>();
        container.Unbind<ICommandPool>();
    }
}

public static class CommanderExtension
{
    public static ICommandDispatcher GetCommandDispatcher(this InjectionContainer container) => container.Resolve<ICommandDispatcher>();
}

public static class CommanderUtils
{
    /// <summary>Executes a command in the first container that has one of that class.</summary>
    public static void DispatchCommand(Type type, params object[] parameters)
    {
        foreach (var data in ContextRoot.ContainersData)
        {
            // The binding is checked first, so that a container without a dispatcher is passed
            // over and not asked to resolve one.
            if (data.Container.ContainsBindingFor<ICommandDispatcher>()
                && data.Container.GetCommandDispatcher() is var dispatcher && dispatcher.ContainsRegistration(type))
            {
                dispatcher.Dispatch(type, parameters);
                return;
            }
        }

        throw new CommandException($"There is no command registered for the type {type}.");
    }
}
