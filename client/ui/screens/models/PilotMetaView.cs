using System.Collections;
using Zell.Clankers.Presentation;
using Zell.Clankers.Rendering;
using Zell.Engine.Animation;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>The player's pilot, who can't stand still for long.</summary>
public sealed class PilotMetaView : MetaView
{
    private const float BreakSeconds = 3;

    /// <summary>In seconds.</summary>
    public float minTimeBetweenIdleBreaks = 1;
    public float maxTimeBetweenIdleBreaks = 2;
    public int numIdleBreaks = 2;
    public bool animate = true;

    private List<Animator> animators = [];
    private Routine? idle;

    protected override string Kind => "Pilot";

    public void AddPilot(LoadOperation<SceneObject> handle, Action? onPilotLoaded = null)
    {
        animate = true;
        Show(handle, onPilotLoaded);
        StartIdle();
    }

    public void PlayIdleBreak() => Trigger($"idle_break{Random.Shared.Next(numIdleBreaks)}");

    public void PlayWin() => Cheer("Win");

    public void PlayLose() => Cheer("Lose");

    public void StopAnimations() => animate = false;

    public IEnumerator PlayIdle()
    {
        while (animate && animators.Count > 0)
        {
            var pause = minTimeBetweenIdleBreaks + ((maxTimeBetweenIdleBreaks - minTimeBetweenIdleBreaks) * Random.Shared.NextSingle());
            yield return new WaitSeconds(pause);
            PlayIdleBreak();
            yield return new WaitSeconds(BreakSeconds);
        }
    }

    protected override void OnShown(SceneObject instance)
    {
        foreach (var part in instance.GetAllInChildren<MeshRenderer>(includeInactive: true))
        {
            part.Load();
            part.Colours = part.Colours with { Team = Sides.ColourOf(Side.Own)!.Value };
        }

        animators = instance.GetAllInChildren<Animator>(includeInactive: true);
        base.OnShown(instance);
        StartIdle();
    }

    /// <summary>Feelings last.</summary>
    private void Cheer(string trigger)
    {
        StopAnimations();
        idle?.Stop();
        Trigger(trigger);
    }

    private void StartIdle()
    {
        idle?.Stop();
        idle = Owner.IsActiveInScene ? StartRoutine(PlayIdle()) : null;
    }

    private void Trigger(string name) => animators.ForEach(animator => animator.SetTrigger(name));
}
