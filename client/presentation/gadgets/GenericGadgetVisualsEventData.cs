using Zell.Clankers.Rendering;
using Zell.Engine.Animation;
using Zell.Engine.Content;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>What is seen from some moment on: effects that play and things that appear, each for a while at least.</summary>
[Authored]
public sealed class GenericGadgetVisualsEventData
{
    private const float AtRest = -1;

    /// <summary>What the gadget's animator is told.</summary>
    public string animationTrigger = "";

    public ParticleSystemControl[] particles = [];

    public SceneObjectControl[] props = [];

    public SceneEvent? onStartEvent;

    public SceneEvent? onStopEvent;

    /// <summary>Seconds since the last start; <see cref="AtRest"/> once everything has ended.</summary>
    private float timeActive = AtRest;

    private bool active;
    private int animationTriggerId;

    public GenericGadgetVisualsEventData()
    {
    }

    public GenericGadgetVisualsEventData(string trigger) => animationTrigger = trigger;

    public void Init(Animator? animator = null)
    {
        animationTriggerId = animator is null || animationTrigger.Length == 0 ? 0 : Animator.ParameterId(animationTrigger);
        foreach (var control in particles)
        {
            control.particleSystem.Stop();
        }

        foreach (var control in props)
        {
            control.sceneObject.SetActive(false);
        }
    }

    public void Start(Animator? animator = null)
    {
        (active, timeActive) = (true, 0);
        onStartEvent?.Invoke();
        if (animationTriggerId > 0)
        {
            animator?.SetTrigger(animationTriggerId);
        }

        foreach (var control in particles)
        {
            control.particleSystem.Play();
        }

        foreach (var control in props)
        {
            control.sceneObject.SetActive(true);
        }
    }

    /// <summary>What has been seen long enough ends in the next frame, the rest when its time has come.</summary>
    public void Stop()
    {
        active = false;
        onStopEvent?.Invoke();
    }

    public void Update(float deltaTime)
    {
        if (timeActive <= AtRest)
        {
            return;
        }

        timeActive += deltaTime;
        if (!active && !EndWhatIsOver())
        {
            timeActive = AtRest;
        }
    }

    /// <summary>Tells whether something has to stay longer.</summary>
    private bool EndWhatIsOver()
    {
        var isPending = false;
        foreach (var control in particles)
        {
            var stays = control.particleSystem.IsPlaying && control.minPlayTime > timeActive;
            isPending |= stays;
            if (!stays)
            {
                control.particleSystem.Stop(control.stopBehavior == ParticleSystemStopBehavior.StopEmittingAndClear);
            }
        }

        foreach (var control in props)
        {
            var stays = control.sceneObject.IsActive && control.minVisibleTime > timeActive;
            isPending |= stays;
            control.sceneObject.SetActive(stays);
        }

        return isPending;
    }
}

public enum ParticleSystemStopBehavior
{
    /// <summary>What is in the air stays until it ends.</summary>
    StopEmitting = 0,
    StopEmittingAndClear = 1,
}

[Authored]
public sealed class ParticleSystemControl
{
    public EffectPlayer particleSystem = null!;

    /// <summary>In seconds.</summary>
    public float minPlayTime;

    public ParticleSystemStopBehavior stopBehavior;
}

[Authored]
public sealed class SceneObjectControl
{
    public SceneObject sceneObject = null!;

    /// <summary>In seconds.</summary>
    public float minVisibleTime;
}
