using Zell.Clankers.Rendering;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Ui;

/// <summary>Where the effects of a timeline appear.</summary>
public class EffectSpawner : Behaviour
{
    /// <summary>Makes an effect below this object that waits for a time to be shown at.</summary>
    public TimelineDrivenEffect CreateEffect(SceneObject template)
    {
        var effect = SceneObject.Instantiate(template, Owner);
        return effect.Get<TimelineDrivenEffect>() ?? effect.Add<TimelineDrivenEffect>();
    }
}

/// <summary>An effect that shows the moment that it is told to.</summary>
public sealed class TimelineDrivenEffect : Behaviour
{
    private List<EffectPlayer> systems = [];
    private bool destroyIfChildrenDied;

    /// <summary>Shows it as it is so many seconds after its beginning.</summary>
    public void PlayEffect(float time)
    {
        Owner.SetActive(true);
        foreach (var system in systems)
        {
            if (system.IsAlive)
            {
                system.ShowAt(time);
            }
        }
    }

    public void StopEffect()
    {
        foreach (var system in systems)
        {
            if (system.IsAlive)
            {
                system.Stop(clear: true);
            }
        }
    }

    public void DestroyWhenChildrenDie() => destroyIfChildrenDied = true;

    protected override void OnAwake()
    {
        systems = Owner.GetAllInChildren<EffectPlayer>(includeInactive: true);
        foreach (var system in systems)
        {
            system.PlaysWhenEnabled = false;
        }

        StopEffect();
    }

    protected override void OnUpdate()
    {
        if (destroyIfChildrenDied && Transform.ChildCount == 0)
        {
            Owner.Destroy();
        }
    }
}
