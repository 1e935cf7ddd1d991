using Zell.ClankersClient;

namespace Zell.Clankers.Tracking;

/// <summary>Tells how far players get from starting the program to their first match.</summary>
public sealed class InstallFunnelManager(ITrackingService trackingService)
{
    private const string FUNNEL_INSTALL_NAME = "FUNNEL_INSTALL";

    private readonly string currentFunnelId = trackingService.CreateFunnelId();

    /// <summary>The steps of a player's first start. Their names and numbers stand in the events.</summary>
    public enum InstallFunnelCheckPoint
    {
        VantorLogin = 0,
        VantorLoginError = 1,
        AddressablesInitialized = 2,
        AddressablesInitializedError = 3,
        AudioInitialized = 4,
        downloadingAssets = 5,
        downloadingAssetsDone = 6,
        downloadingAssetsError = 7,
        loadingLobbyDone = 8,
        IdCardShown = 9,
        InputFieldSelection = 10,
        NameSetCorrectly = 11,
        PlayButtonClicked = 12,
    }

    public void TrackFunnelCheckPoint(InstallFunnelCheckPoint checkPoint, string? extraInfo = "") =>
        trackingService.TrackEvent(AutoCompletingBuilder.CKCustomFunnel(
            trackingService.GetCurrentTimeInSeconds(), FUNNEL_INSTALL_NAME, currentFunnelId, checkPoint.ToString(), (int)checkPoint, extraInfo));
}
