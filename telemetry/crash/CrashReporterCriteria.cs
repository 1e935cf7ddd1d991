namespace Zell.CrashAnalytics;

/// <summary>Lets errors in the log pass for a while, where the configuration would end the program for them.</summary>
public interface ICrashReporterCriteria
{
    void DisableCrashOnLogError();

    void EnableCrashOnLogError();
}

/// <summary>Exceptions that nobody caught stay what the configuration makes of them.</summary>
public sealed class CrashReporterCriteria(CrashReporter crashReporter) : ICrashReporterCriteria
{
    private readonly CrashCriteria configured = crashReporter.CrashCriteria;

    public void DisableCrashOnLogError() => crashReporter.CrashCriteria = configured & CrashCriteria.EXCEPTIONS;

    public void EnableCrashOnLogError() => crashReporter.CrashCriteria = configured;
}

/// <summary>A server has no crash reporter.</summary>
public sealed class CrashReporterCriteriaMock : ICrashReporterCriteria
{
    public void DisableCrashOnLogError()
    {
    }

    public void EnableCrashOnLogError()
    {
    }
}
