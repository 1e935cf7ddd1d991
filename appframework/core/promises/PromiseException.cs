using Zell.Engine.Diagnostics;

namespace Orvane.Core;

/// <summary>An error of a promise; also the place where rejections are told that nobody handled.</summary>
public class PromiseException : Exception
{
    public PromiseException(string message)
        : base(message)
    {
    }

    /// <summary>The log always hears of them.</summary>
    public static event EventHandler<ExceptionEventArgs> UnhandledException = (sender, arguments) =>
        EngineLog.Error($"Nobody has handled the rejection of {sender}.", arguments.Exception);

    public static void PropagateUnhandledException(object sender, Exception exception) =>
        UnhandledException(sender, new ExceptionEventArgs(exception));
}

public sealed class ExceptionEventArgs(Exception exception) : EventArgs
{
    public Exception Exception { get; } = exception;
}

/// <summary>A refusal with a code, as services answer it.</summary>
public class RejectException(int code, string? errorMessage, object? userData)
    : PromiseException($"Error {code}: {errorMessage}; data: {userData ?? "null"}")
{
    public int Code { get; } = code;

    public string? ErrorMessage { get; } = errorMessage;

    public object? UserData { get; } = userData;
}
