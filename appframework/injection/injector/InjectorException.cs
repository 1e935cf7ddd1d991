namespace Orvane.Injection;

/// <summary>A type can't be resolved, or an object can't be made or injected.</summary>
public class InjectorException(string message, Exception? cause = null) : Exception(message, cause);
