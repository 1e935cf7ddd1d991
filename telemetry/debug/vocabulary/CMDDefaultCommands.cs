/*
 * Offers static commands for checking the program, describing the machine and setting the game's
 * speed. DebugMembers registers this class in its constructor, so they can be called by name with
 * no object behind them. What a command returns is written to the log when a person runs it.
 */
using System.Globalization;
using Orvane.Core;
using Zell.Engine;
using Zell.Engine.Diagnostics;

namespace Zell.Debugging;

/// <summary>What every program with a console can be asked.</summary>
public static class CMDDefaultCommands
{
    private const float FastestTime = 100;

    public static bool AutoRefreshWidgets { get; set; }

    /// <summary>
    /// Hidden commands are left out of the menu's list but still answer to their name.
    /// </summary>
    [CMDCommand("Tells that the program is alive", hiddenInList: true)]
    public static bool HealthCheck() => true;

    /// <summary>
    /// Gives no result, so ExecuteAndTell logs nothing for it.
    /// </summary>
    [CMDCommand(hiddenInList: true)]
    public static void AutomationPing()
    {
    }

    [CMDCommand("The machine, as JSON")]
    public static string AutomationDeviceInfo()
    {
        var device = Runtime.Current.Device;
        return JsonSerializer.Serialize(new DeviceInfo
        {
            deviceName = device.Model,
            deviceModel = device.Model,
            deviceType = device.Type,
            operatingSystem = device.System,
            systemMemorySize = Text(device.SystemMemory),
            graphicsMemorySize = Text(device.GraphicsMemory),
            processorCount = Text(device.ProcessorCount),
            processorFrequency = Text(device.ProcessorFrequency),
            graphicsDeviceType = "OpenGLCore",
            graphicsDeviceName = device.GraphicsName,
            model = device.Model,
        });

        // Invariant, so the digits and signs don't depend on the machine's culture.
        static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Changes how fast the game runs.</summary>
    [CMDCommand("How many game seconds pass in a real one")]
    public static void AppSpeedSet(float factor)
    {
        // Written as a negated range so that NaN, which fails every comparison, is refused as
        // well; 0 and 100 pass.
        if (factor is not (>= 0 and <= FastestTime))
        {
            EngineLog.Warning($"The time scale must be in the range: 0 - {FastestTime}");
            return;
        }

        var time = Runtime.Current.Time;
        // Logged before the assignment, while the old value can still be read.
        EngineLog.Info(string.Create(
            CultureInfo.InvariantCulture, $"Old time scale was: {time.TimeScale}. New time scale is: {factor}"));
        time.TimeScale = factor;
    }

    private sealed class DeviceInfo
    {
        public string deviceName = "";
        public string deviceModel = "";
        public string deviceType = "";
        public string operatingSystem = "";
        public string systemMemorySize = "";
        public string graphicsMemorySize = "";
        public string processorCount = "";
        public string processorFrequency = "";
        public string graphicsDeviceType = "";
        public string graphicsDeviceName = "";
        /// <summary>
        /// AutomationDeviceInfo doesn't set this or macAddress, so both go out as initialised here.
        /// </summary>
        public string manufacturer = "manufacturer";
        public string model = "";
        public string macAddress = "";
    }
}
