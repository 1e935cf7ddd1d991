namespace Orvane.Injection;

/// <summary>Something that code or a scene asks for by its class. Commands are pooled and injected anew for each use.</summary>
public interface ICommand
{
    ICommandDispatcher Dispatcher { set; }

    string Tag { set; }

    bool Running { get; set; }

    /// <summary>Set by the command itself while it executes: it goes on until it is released, and is updated if it can be.</summary>
    bool KeepAlive { get; set; }

    /// <summary>Whether one object serves all uses.</summary>
    bool Singleton { get; }

    int PreloadPoolSize { get; }

    int MaxPoolSize { get; }

    void Execute(params object[] parameters);
}

public interface ICommandDispatcher
{
    void Init();

    /// <summary>Executes a command of that class. What it returns can tag the command.</summary>
    DispatcherOptions Dispatch(Type type, params object[] parameters);

    bool ContainsRegistration(Type type);
}

public interface ICommandPool;

/// <summary>A class is no command, or no command of a class is to be had.</summary>
public class CommandException(string message) : Exception(message);
