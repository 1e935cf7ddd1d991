using System.Runtime.InteropServices;

namespace Zell.Engine.Desktop;

/// <summary>
/// Where the processor draws, the driver takes tens of megabytes for each frame and frees them again. The C library then hands them
/// back to the system, and everything that draws waits while they come and go. Told to keep them, it doesn't.
/// </summary>
internal static partial class DriverMemory
{
    private const int TrimThreshold = -1;
    private const int MapThreshold = -3;
    private const int Kept = 256 << 20;
    private const int LargestFromHeap = 32 << 20;

    public static void Keep()
    {
        if (!OperatingSystem.IsLinux())
        {
            return;
        }

        try
        {
            _ = SetOption(TrimThreshold, Kept);
            _ = SetOption(MapThreshold, LargestFromHeap);
        }
        catch (Exception exception) when (exception is DllNotFoundException or EntryPointNotFoundException)
        {
            // Another C library than GNU's: it has no such habit.
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);
}
