/*
 * The command and the tag may be set in either order: both setters call ApplyTag, which acts once
 * both are there. The dispatcher methods go to the wrapped dispatcher, so a Dispatch made through
 * this object returns new options and leaves the command held here as it is.
 */
namespace Orvane.Injection;

/// <summary>One use of a command: says which object served it and gives it a tag.</summary>
public sealed class DispatcherOptions(ICommandDispatcher dispatcher) : ICommandDispatcher
{
    private ICommand? internalCommand;
    private string? tag;

    /// <summary>The command last dispatched.</summary>
    public ICommand? Command
    {
        get => internalCommand;
        set
        {
            internalCommand = value;
            ApplyTag();
        }
    }

    public string? Tag
    {
        get => tag;
        set
        {
            tag = value;
            ApplyTag();
        }
    }

    public void Init() => dispatcher.Init();

    public DispatcherOptions Dispatch(Type type, params object[] parameters) => dispatcher.Dispatch(type, parameters);

    public bool ContainsRegistration(Type type) => dispatcher.ContainsRegistration(type);

    private void ApplyTag()
    {
        if (internalCommand is not null && !string.IsNullOrEmpty(tag))
        {
            internalCommand.Tag = tag;
        }
    }
}
