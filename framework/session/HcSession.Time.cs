/*
 * Passes time settings and callbacks on to where they take effect. The callback before the ECS
 * update is kept in the session itself; the others are events of the fixed-step group and the
 * Halcyon group. The settings live in the HcTime singleton, so CreateTime has to run before the
 * setters and GetTimeComponent can work.
 */
using Zell.Engine;

namespace Zell.Halcyon.Session;

/// <summary>The session's time, and the callbacks that follow it.</summary>
public sealed partial class HcSession
{
    private PreEcsUpdateCallback? preEcsUpdateCallback;

    /// <summary>
    /// Looked up in the simulation world at each use, so adding or removing these callbacks needs
    /// that world to exist.
    /// </summary>
    private HcFixedSimGroup FixedSimGroup => SimulationWorld.System<HcFixedSimGroup>();

    private HalcyonGroup HalcyonGroup => SimulationWorld.System<HalcyonGroup>();

    public void AddPreEcsUpdateCallback(PreEcsUpdateCallback callback) => preEcsUpdateCallback += callback;

    /// <summary>
    /// Removal goes by delegate equality: pass the same method on the same target that was added. A
    /// lambda written anew at the call matches nothing, and the call then changes nothing.
    /// </summary>
    public void RemovePreEcsUpdateCallback(PreEcsUpdateCallback callback) => preEcsUpdateCallback -= callback;

    public void AddPreFixedStepCallback(PreFixedStepCallback callback) => FixedSimGroup.PreFixedStep += callback;

    public void RemovePreFixedStepCallback(PreFixedStepCallback callback) => FixedSimGroup.PreFixedStep -= callback;

    public void AddPostFixedStepCallback(PostFixedStepCallback callback) => FixedSimGroup.PostFixedStep += callback;

    public void RemovePostFixedStepCallback(PostFixedStepCallback callback) => FixedSimGroup.PostFixedStep -= callback;

    public void AddPostFinalFixedStepCallback(PostFinalFixedStepCallback callback) => FixedSimGroup.PostFinalFixedStep += callback;

    public void RemovePostFinalFixedStepCallback(PostFinalFixedStepCallback callback) => FixedSimGroup.PostFinalFixedStep -= callback;

    public void AddPostEcsUpdateCallback(PostEcsUpdateCallback callback) => HalcyonGroup.PostEcsUpdate += callback;

    public void RemovePostEcsUpdateCallback(PostEcsUpdateCallback callback) => HalcyonGroup.PostEcsUpdate -= callback;

    /// <summary>
    /// Writes into the singleton itself. HcNetEntitySpawnSystem, for one, reads the value again in
    /// each update and so picks up the change.
    /// </summary>
    public void SetFixedDeltaTime(float fixedDeltaTime) => EntityManager.Singleton<HcTime>().fixedDeltaTime = fixedDeltaTime;

    public void SetMaxFixedUpdatesPerFrame(int maxUpdatesPerFrame) =>
        EntityManager.Singleton<HcTime>().maxUpdatesPerFrame = maxUpdatesPerFrame;

    public void SetTimeScale(float timeScale) => EntityManager.Singleton<HcTime>().timeScale = timeScale;

    public void SetTimeSettings(float fixedDeltaTime, int maxUpdatesPerFrame, float timeScale)
    {
        SetFixedDeltaTime(fixedDeltaTime);
        SetMaxFixedUpdatesPerFrame(maxUpdatesPerFrame);
        SetTimeScale(timeScale);
    }

    public HcTime GetTimeComponent() => EntityManager.Singleton<HcTime>();

    /// <summary>
    /// The engine's fixed step is read once, here; a later change of the engine's value does not
    /// reach HcTime, which then follows only its setters.
    /// </summary>
    private void CreateTime() => EntityManager.Add(EntityManager.Create(), new HcTime
    {
        fixedDeltaTime = Runtime.Current.Time.FixedDeltaTime,
        timeScale = 1f,
        maxUpdatesPerFrame = 1,
    });
}
