using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Zell.Engine.Diagnostics;

namespace Zell.Vantor.Native;

/// <summary>Writes what the SDK has to say to the program's log, from a level on.</summary>
internal sealed class NativeLogger(LoggerLevel level)
{
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    public static nint Instantiate(nint level) => NativeInstance.Create(new NativeLogger((LoggerLevel)level));

    public void Info(string message)
    {
        if (level <= LoggerLevel.VANTOR_LOGGER_INFO)
        {
            EngineLog.Info(message);
        }
    }

    public void Warning(string message)
    {
        if (level <= LoggerLevel.VANTOR_LOGGER_WARNING)
        {
            EngineLog.Warning(message);
        }
    }
}
