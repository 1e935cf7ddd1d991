using System.Collections.Immutable;
using System.Globalization;
using Zell.Engine.Diagnostics;

namespace Orvane.Core;

/// <summary>Writes to the program's log in the name of a class. Owners keep one in a static field.</summary>
public class Log(Type owner)
{
    /// <summary>Entry n joins n values with single spaces.</summary>
    public static readonly ImmutableArray<string> JoinFormats =
        [.. Enumerable.Range(0, 14).Select(count => string.Join(' ', Enumerable.Range(0, count).Select(index => $"{{{index}}}")))];

    public string FullName { get; } = owner.FullName!;

    /// <param name="values">Up to 13 values, written one after another.</param>
    public void Info(params ReadOnlySpan<object?> values) => EngineLog.Info(Line(values));

    /// <inheritdoc cref="Info"/>
    public void Warning(params ReadOnlySpan<object?> values) => EngineLog.Warning(Line(values));

    /// <inheritdoc cref="Info"/>
    public void Error(params ReadOnlySpan<object?> values) => EngineLog.Error(Line(values));

    /// <inheritdoc cref="Info"/>
    public void Error(Exception exception, params ReadOnlySpan<object?> values) => EngineLog.Error(Line(values), exception);

    private string Line(ReadOnlySpan<object?> values) =>
        $"{FullName}: {string.Format(CultureInfo.InvariantCulture, JoinFormats[values.Length], values)}";
}

public sealed class Log<T>() : Log(typeof(T));
