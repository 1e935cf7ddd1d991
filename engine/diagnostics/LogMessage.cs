using System.Runtime.CompilerServices;

namespace Zell.Engine.Diagnostics;

/// <summary>A text with values that is put together only if somebody listens: rules that run in each tick leave no garbage.</summary>
[InterpolatedStringHandler]
public ref struct LogMessage
{
    private DefaultInterpolatedStringHandler text;

    public LogMessage(int literalLength, int formattedCount, out bool isHeard)
    {
        isHeard = EngineLog.IsHeard;
        if (isHeard)
        {
            text = new DefaultInterpolatedStringHandler(literalLength, formattedCount);
        }
    }

    public void AppendLiteral(string value) => text.AppendLiteral(value);

    public void AppendFormatted<T>(T value, string? format = null) => text.AppendFormatted(value, format);

    internal string Finish() => text.ToStringAndClear();
}
