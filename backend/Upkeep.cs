using Zell.Clankers.Backend.Players;
using Zell.Clankers.Backend.Reports;

namespace Zell.Clankers.Backend;

/// <summary>Throws away what has grown old.</summary>
internal sealed class Upkeep(ReportDatabase reports, Sessions sessions, IConfiguration configuration, ILogger<Upkeep> log) : BackgroundService
{
    protected override async Task ExecuteAsync(CancellationToken stoppingToken)
    {
        using var timer = new PeriodicTimer(TimeSpan.FromHours(1));
        do
        {
            try
            {
                await reports.Forget(TimeSpan.FromDays(configuration.GetValue("KeepDays", 90)));
                await sessions.ForgetEnded();
            }
            catch (Exception exception)
            {
                log.LogError(exception, "Old data can't be thrown away.");
            }
        }
        while (await timer.WaitForNextTickAsync(stoppingToken));
    }
}
