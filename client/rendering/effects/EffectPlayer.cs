using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Rendering;

/// <summary>Plays an effect where its object is. When that is switched off, what is in the air stays until it ends.</summary>
public sealed class EffectPlayer : Behaviour
{
    private readonly List<EffectPlayer> players = [];
    private EffectTrail trail = new();
    private float age;
    private float emitted;
    private bool isHeld;

    public Effect? Effect { get; set; }

    public bool PlaysWhenEnabled { get; set; } = true;

    /// <summary>On top of the scale of the object.</summary>
    public float Size { get; set; } = 1;

    /// <summary>Something of it is still to be seen, or to come.</summary>
    public bool IsPlaying { get; private set; }

    /// <summary>New things still come out of it.</summary>
    public bool IsEmitting => IsPlaying && emitted >= age && Effect is not null && age <= Effect.Duration;

    private float Scale => Size * Transform.WorldScale.X;

    /// <summary>Begins anew, and with it all effects below the object.</summary>
    public void Play()
    {
        foreach (var player in FindPlayers())
        {
            player.Start();
        }
    }

    /// <summary>Shows it as it is so many seconds after its beginning, until it is told something else.</summary>
    public void ShowAt(float time)
    {
        if (!isHeld || !IsPlaying)
        {
            Start();
        }

        (age, isHeld) = (time, true);
    }

    /// <summary>Nothing new comes of it, nor of the effects below the object.</summary>
    /// <param name="clear">What is there goes at once, too.</param>
    public void Stop(bool clear = false)
    {
        foreach (var player in FindPlayers())
        {
            player.emitted = MathF.Min(player.emitted, player.age);
            player.IsPlaying &= !clear;
        }
    }

    /// <summary>Begins or stops, unless that is so already.</summary>
    public void SetEmitting(bool emits)
    {
        if (emits && !IsEmitting)
        {
            Play();
        }
        else if (!emits && IsEmitting)
        {
            Stop();
        }
    }

    protected override void OnEnable()
    {
        if (PlaysWhenEnabled)
        {
            Start();
        }
    }

    protected override void OnDisable()
    {
        if (IsPlaying && !isHeld && age > 0 && Effect is { Life: > 0 })
        {
            var gaveOff = MathF.Min(MathF.Min(emitted, age), Effect.Duration);
            RenderWorld.Current.Effects.Finish(Effect, ref trail, age, gaveOff, Scale, Owner.Id);
        }

        IsPlaying = false;
    }

    protected override void OnLateUpdate()
    {
        if (!IsPlaying || Effect is null)
        {
            return;
        }

        trail.Advance(Runtime.Current.Time.DeltaTime, Transform.LocalToWorld);
        age += isHeld ? 0 : Runtime.Current.Time.DeltaTime;
        if (age > MathF.Min(emitted, Effect.Duration) + Effect.Life)
        {
            IsPlaying = isHeld;
            return;
        }

        Effect.Draw(RenderWorld.Current.Sprites, new EffectMoment(age, MathF.Min(emitted, Effect.Duration), trail, Scale, Owner.Id));
    }

    /// <summary>This one and those below it.</summary>
    private List<EffectPlayer> FindPlayers()
    {
        players.Clear();
        Owner.GetAllInChildren(players);
        return players;
    }

    private void Start()
    {
        (age, emitted, IsPlaying, isHeld) = (0, float.PositiveInfinity, true, false);
        trail.Restart(Transform.LocalToWorld);
    }
}
