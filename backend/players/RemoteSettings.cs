namespace Zell.Clankers.Backend.Players;

/// <summary>The switches that every client asks for. They are read anew each time, so a changed file needs no restart.</summary>
internal sealed class RemoteSettings(IConfiguration configuration, ILogger<RemoteSettings> log)
{
    // Clients take a missing switch for one that is on, so both are always there.
    private static readonly (string Name, string Setting)[] Switches =
        [("CK.marketing.test.kill.switch", "KillSwitch"), ("CK.under.maintenance", "Maintenance")];

    public object[] All(string prefix = "") =>
    [
        .. Switches.Where(one => one.Name.StartsWith(prefix, StringComparison.Ordinal))
            .Select(one => new { one.Name, Value = IsOn(one.Setting) ? "true" : "false" }),
    ];

    private bool IsOn(string setting)
    {
        var text = configuration[setting];
        if (!string.IsNullOrEmpty(text) && !bool.TryParse(text, out _))
        {
            log.LogWarning("The setting {Name} is neither true nor false, but '{Text}'.", setting, text);
        }

        return bool.TryParse(text, out var on) && on;
    }
}
