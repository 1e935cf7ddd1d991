namespace Zell.Clankers.Services;

/// <summary>The settings from afar that the game knows.</summary>
public static class ApplicationSettings
{
    public const string UnderMaintenance = "CK.under.maintenance";

    public const string MarketingTestKillSwitch = "CK.marketing.test.kill.switch";
}
