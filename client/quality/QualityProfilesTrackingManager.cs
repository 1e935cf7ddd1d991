/*
 * Sends a tracking event when the profile in use changes and another when an action group is
 * applied. The constructor subscribes to the manager and then reports a profile that was chosen
 * earlier, whose event nobody here could have heard. Each report first makes a new funnel id,
 * which goes out with the event and stays available through GetQualityProfileFunnelId until the
 * next report replaces it.
 */
using System.Globalization;
using Zell.Clankers.Matches;
using Zell.Clankers.Services;
using Zell.Clankers.Tracking;
using Zell.ClankersClient;
using Zell.Engine;
using Zell.Vantor;

namespace Zell.Clankers.Quality;

/// <summary>Tells which quality the picture has out there, and when slow frames change it.</summary>
public sealed class QualityProfilesTrackingManager : IQualityProfileFunnel
{
    private readonly ProfileManager profileManager;
    private readonly IdentityManager identityManager;
    private readonly MultiplayerContext multiplayerContext;
    private readonly ITracking tracking;
    private string? profileFunnelId;

    public QualityProfilesTrackingManager(
        ProfileManager profileManager, IdentityManager identityManager, MultiplayerContext multiplayerContext, ITracking tracking)
    {
        (this.profileManager, this.identityManager) = (profileManager, identityManager);
        (this.multiplayerContext, this.tracking) = (multiplayerContext, tracking);
        profileManager.onProfileInUseChanged += TrackProfile;
        profileManager.onActionGroupApplied += TrackActionGroup;
        if (profileManager.profileInUse is { } chosen)
        {
            // By the very first screen, before anybody could tell.
            TrackProfile(chosen, profileManager.lastProfileChangeReason, profileManager.GetConditionMetForDevice()?.Name ?? "");
        }
    }

    /// <summary>0 outside the matches that somebody keeps account of.</summary>
    private long MatchFunnelId => multiplayerContext.IsAuthenticatedMatch ? multiplayerContext.ClientFunnelId : 0;

    /// <summary>
    /// "0" stands for no configuration, as it does for the scene version below.
    /// </summary>
    private string ConfigurationVersion => Text(profileManager.config?.version ?? 0);

    private string SceneName => profileManager.sceneConfiguration?.Name ?? "";

    private string SceneVersion => Text(profileManager.sceneConfiguration?.version ?? 0);

    /// <summary>
    /// Null until the first report, so callers must cope with having no id.
    /// </summary>
    public string? GetQualityProfileFunnelId() => profileFunnelId;

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private void TrackProfile(Profile profile, ProfileManager.ProfileChangeReason reason, string condition)
    {
        // Must come before the event is built, because the builder's arguments read
        // profileFunnelId.
        BeginFunnel();
        tracking.TrackEvent(AutoCompletingBuilder.CK_Profile_Info(
            MatchFunnelId, profile.Name, ConfigurationVersion, SceneName, SceneVersion, condition, Runtime.Current.Scenes.ActiveScene.Name,
            profileFunnelId));
    }

    private void TrackActionGroup(MobileStatus cpu, MobileStatus gpu, ActionGroupAppliedReason reason, float metricValue)
    {
        BeginFunnel();
        // The statuses and the reason travel as the names of their enum members, so renaming a
        // member changes what the tracking receives.
        tracking.TrackEvent(AutoCompletingBuilder.CK_Status_Info(
            MatchFunnelId, profileManager.profileInUse?.Name ?? "", ConfigurationVersion, SceneName, SceneVersion, cpu.ToString(),
            gpu.ToString(), nameof(MobileStatus.InBudget), metricValue, reason.ToString(), Runtime.Current.Scenes.ActiveScene.Name,
            profileFunnelId));
    }

    /// <summary>
    /// User, scene name and clock ticks are joined without separators: user 42 in Arena at tick 638
    /// gives "42Arena638". Without a scene configuration the middle is empty.
    /// </summary>
    private void BeginFunnel() => profileFunnelId =
        string.Create(CultureInfo.InvariantCulture, $"{identityManager.GetCoreUserId()}{SceneName}{DateTime.Now.Ticks}");
}
