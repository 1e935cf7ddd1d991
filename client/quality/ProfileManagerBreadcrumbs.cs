/*
 * Turns three events of the profile manager into lines of text for crash reports. OnStart asks for
 * the injected log and then subscribes; OnDestroy takes the same three handlers off again, because
 * the manager would otherwise go on calling a destroyed behaviour and keep it in memory. The
 * handlers hold no state of their own and write at once.
 */
using Orvane.Injection;
using Zell.Clankers.Start;
using Zell.Engine.Diagnostics;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Quality;

/// <summary>Notes for crash reports which quality the picture had, and why.</summary>
public sealed class ProfileManagerBreadcrumbs : Behaviour
{
    private readonly ProfileManager profileManager = ProfileManager.instance;

    /// <summary>
    /// While this is null the handlers drop their notes silently.
    /// </summary>
    [Inject]
    public IBreadcrumbs? breadcrumbs { get; set; }

    /// <summary>
    /// Read afresh for each note, because a starting scene replaces the manager's configuration;
    /// empty while there is none.
    /// </summary>
    private string Scene => profileManager.sceneConfiguration?.Name ?? "";

    protected override void OnStart()
    {
        this.Inject(ContextId.Bootstrap);
        profileManager.onActionGroupApplied += NoteActionGroup;
        profileManager.onProfileInUseChanged += NoteProfile;
        profileManager.onConditionMet += NoteCondition;
    }

    protected override void OnDestroy()
    {
        profileManager.onActionGroupApplied -= NoteActionGroup;
        profileManager.onProfileInUseChanged -= NoteProfile;
        profileManager.onConditionMet -= NoteCondition;
    }

    private void NoteCondition(string condition, ProfileManager.ConditionSource source) =>
        breadcrumbs?.Log($"Condition met in scene: {Scene}. Condition: {condition} Condition Source: {source}");

    private void NoteActionGroup(MobileStatus cpu, MobileStatus gpu, ActionGroupAppliedReason reason, float metricValue) =>
        breadcrumbs?.Log($"Action Group applied for scene: {Scene}. CPU: {cpu} GPU: {gpu}");

    private void NoteProfile(Profile profile, ProfileManager.ProfileChangeReason reason, string condition) =>
        breadcrumbs?.Log(reason == ProfileManager.ProfileChangeReason.Forced
            ? $"Manually Profile Changed to {profile.Name} in scene {Scene}"
            : $"Profile Changed to {profile.Name} in scene {Scene}. Condition: {condition}");
}
