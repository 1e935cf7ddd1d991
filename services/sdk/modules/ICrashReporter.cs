namespace Zell.Vantor;

/// <summary>Sends reports of crashes: first what they hold, one by one, then the report.</summary>
public interface ICrashReporter : IVantorModule
{
    /// <summary>Begins a report and forgets what was not sent.</summary>
    void InitCrashData(long timeStamp);

    void AddCrashDataVersion(string component, string version);

    void AddCrashDataInfo(CrashInfoIdentifier identifier, string value);

    void AddCrashDataLogMessage(string message);

    void AddCrashDataLoadAddress(string loadAddress);

    /// <param name="callback">Told in a later frame how it went.</param>
    /// <param name="handler">Of the callback: the caller's, who disposes of it after the answer.</param>
    void SendCrashData(CrashReporterCallback callback, out NativeAllocationsHandler? handler);
}

public delegate void CrashReporterCallback(Result response);

/// <summary>What a piece of a crash report is.</summary>
public enum CrashInfoIdentifier
{
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_GAME_VERSION = 0,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_OS_VERSION = 1,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_BACKTRACE = 2,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_OTHER = 3,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_FRAME_POINTER_GUESS = 4,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_STACK_POINTER_GUESS = 5,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_SIGNAL_STACK_GUESS = 6,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_SIGNAL_STACK_GUESS_FULL_RANGE = 7,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_SIGNAL_MARKER_GUESS = 8,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_ANDROID_APP_UPDATE_MARKER_GUESS = 9,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_COUNTRY_CODE = 10,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_INVALID = 11,
    VANTOR_CRASH_ANALYTICS_CRASH_DATA_IDENTIFIER_MINIDUMP = 12,
}
