using System.Runtime.InteropServices;

namespace Zell.Clankers.App;

/// <summary>Windows opens a black window for a program that was started by a double click. Players need none.</summary>
internal static class OwnConsole
{
    /// <summary>Before anything is written. The terminal of somebody who typed a command has other users, and stays.</summary>
    public static void Close()
    {
        if (OperatingSystem.IsWindows() && GetConsoleProcessList(new uint[2], 2) == 1)
        {
            FreeConsole();
        }
    }

    [DllImport("kernel32.dll")]
    private static extern uint GetConsoleProcessList(uint[] processes, uint count);

    [DllImport("kernel32.dll")]
    private static extern bool FreeConsole();
}
