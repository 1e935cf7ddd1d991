/*
 * Keeps a pool of command objects for each class and runs them on request. Registering a class
 * binds it in the container and fills its pool; Dispatch then takes an object from the pool,
 * injects and executes it, and releases it unless it asked to be kept alive. One that is kept
 * alive and updatable goes on the frame caller's list until Release. The Running flag decides
 * whether a pooled object is free.
 */
namespace Orvane.Injection;

/// <summary>Keeps the commands of a container and executes them by class.</summary>
public class CommandDispatcher : IDisposable, ICommandDispatcher, ICommandPool
{
    /// <summary>The objects of each class; a singleton command has a pool of one that everybody shares.</summary>
    private readonly Dictionary<Type, List<ICommand>> commands = [];
    private readonly InjectionContainer container;
    private readonly EventCallerContainerExtension eventCallerExtension;

    public CommandDispatcher(InjectionContainer container)
    {
        this.container = container;
        // Does nothing if the extension is there already, so the lookup that follows finds one
        // either way.
        container.RegisterExtension<EventCallerContainerExtension>();
        eventCallerExtension = container.GetExtension<EventCallerContainerExtension>()!;
    }

    /// <summary>The command classes of a derived dispatcher, registered when the container is initialised.</summary>
    protected List<Type> CommandsToRegister { get; } = [];

    public virtual void Dispose()
    {
        // Must come before the pools are cleared, because it finds the running commands through
        // them.
        ReleaseAll();
        commands.Clear();
        GC.SuppressFinalize(this);
    }

    public virtual void Init() => CommandsToRegister.ForEach(RegisterCommand);

    public void RegisterCommand(Type type)
    {
        if (!type.IsClass || type.IsAbstract || !type.IsAssignableTo(typeof(ICommand)))
        {
            throw new CommandException("The type is not a command.");
        }

        // The pool resolves through this binding, so it has to exist first. It is transient for
        // singleton commands too: their sharing comes from the pool.
        container.Bind(type).ToTransient(type);
        PoolCommand(type);
    }

    public virtual bool ContainsRegistration(Type type) => commands.ContainsKey(type);

    public virtual DispatcherOptions Dispatch(Type type, params object[] parameters)
    {
        var options = new DispatcherOptions(this);
        var command = Take(type);
        container.Inject(command);
        command.Dispatcher = this;
        // Set before executing, so that a command which dispatches its own class gets another
        // object, unless it is a singleton.
        command.Running = true;
        try
        {
            command.Execute(parameters);
        }
        catch
        {
            // A failed command would otherwise stay marked as running and occupy its place in the
            // pool.
            Release(command);
            throw;
        }

        options.Command = command;
        if (!command.KeepAlive)
        {
            Release(command);
        }
        else if (command is IUpdatable updatable && !eventCallerExtension.Updateable.Contains(updatable))
        {
            // A singleton may be dispatched again while it is still alive; the check above keeps
            // it from being updated twice a frame.
            eventCallerExtension.Updateable.Add(updatable);
        }

        return options;
    }

    /// <summary>Ends a running command, so that it can serve again.</summary>
    public virtual ICommandDispatcher Release(ICommand command)
    {
        // Makes a second release harmless. Dispose ends one use and not the object's life, so a
        // command must be able to execute again after it.
        if (command.Running)
        {
            if (command is IUpdatable updatable)
            {
                eventCallerExtension.Updateable.Remove(updatable);
            }

            (command as IDisposable)?.Dispose();
            command.Running = false;
            command.KeepAlive = false;
        }

        return this;
    }

    public virtual void ReleaseAll()
    {
        // Works on a copy, since a command's Dispose may dispatch another one and so change a pool
        // during the loop.
        foreach (var command in commands.Values.SelectMany(pool => pool).ToList())
        {
            Release(command);
        }
    }

    public virtual void PoolCommand(Type type)
    {
        // One object is made whatever the preload size, so a pool is never empty and Take can read
        // its settings from the first. A size of 3 gives this one and two more.
        var first = (ICommand)container.Resolve(type);
        var pool = new List<ICommand> { first };
        while (!first.Singleton && pool.Count < first.PreloadPoolSize)
        {
            pool.Add((ICommand)container.Resolve(type));
        }

        // Registering a singleton again keeps the object already shared; for other commands the
        // new pool replaces the old one.
        if (!first.Singleton || !commands.ContainsKey(type))
        {
            commands[type] = pool;
        }
    }

    private ICommand Take(Type type)
    {
        if (!commands.TryGetValue(type, out var pool))
        {
            throw new CommandException($"There is no command registered for the type {type}.");
        }

        if (pool[0].Singleton)
        {
            return pool[0];
        }

        if (pool.Find(command => !command.Running) is { } free)
        {
            return free;
        }

        // With a maximum of 2 and both objects running, a third request fails here; with one
        // object running, the pool grows by one.
        if (pool.Count >= pool[0].MaxPoolSize)
        {
            throw new CommandException($"Reached max pool size for command {type}.");
        }

        pool.Add((ICommand)container.Resolve(type));
        return pool[^1];
    }
}
