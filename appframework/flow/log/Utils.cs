using System.Numerics;
using Zell.Engine.Diagnostics;

namespace Orvane.Flow;

public static class Utils
{
    /// <summary>Puts marks around a text that give it a colour where logs are shown.</summary>
    public static string Colorize(string input, Vector4 color) =>
        $"<color=#{Hex(color.X)}{Hex(color.Y)}{Hex(color.Z)}{Hex(color.W)}>{input}</color>";

    private static string Hex(float channel) => ((int)MathF.Round(Math.Clamp(channel, 0, 1) * 255)).ToString("X2");
}

public static class DebugHelper
{
    /// <summary>Logs an error if something is not as it should be; nothing else happens.</summary>
    public static void Assert(bool condition, string formatString, params object?[] args)
    {
        if (!condition)
        {
            EngineLog.Error(string.Format(formatString, args));
        }
    }
}
