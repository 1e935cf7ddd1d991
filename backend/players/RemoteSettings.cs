using Zell.Clankers.Services;

namespace Zell.Clankers.Backend.Players;

/// <summary>The switches that every client asks for. They are read anew each time, so a changed file needs no restart.</summary>
internal sealed class RemoteSettings(IConfiguration configuration, ILogger<RemoteSettings> log)
{
    // Clients take a missing switch for one that is on, so both are always there.
    public IReadOnlyList<ApplicationSettingDto> All() =>
    [
        new() { Name = ApplicationSettings.MarketingTestKillSwitch, Value = IsOn("KillSwitch") },
        new() { Name = ApplicationSettings.UnderMaintenance, Value = IsOn("Maintenance") },
    ];

    private string IsOn(string setting)
    {
        var text = configuration[setting];
        if (!string.IsNullOrEmpty(text) && !bool.TryParse(text, out _))
        {
            log.LogWarning("The setting {Name} is neither true nor false, but '{Text}'.", setting, text);
        }

        return bool.TryParse(text, out var on) && on ? "true" : "false";
    }
}
