using Zell.Engine;
using Zell.Engine.Scenes;

namespace Zell.Clankers.Presentation;

/// <summary>Plays a piece while its screen is there. Every half minute its voices change.</summary>
public sealed class MenuMusic : Behaviour
{
    private const float SecondsOfTension = 32;

    public string piece = "menu";

    private float left;

    protected override void OnUpdate()
    {
        // Sounds are still loading when the first screen comes.
        var sounds = Runtime.Current.Sounds;
        if (sounds.Mixer is not null && sounds.Music != piece)
        {
            sounds.PlayMusic(piece);
            left = SecondsOfTension;
            sounds.SetTension(0.3f);
        }

        left -= Runtime.Current.Time.DeltaTime;
        if (left <= 0)
        {
            left = SecondsOfTension;
            sounds.SetTension(Random.Shared.NextSingle());
        }
    }

    /// <summary>A match may have begun its own by now.</summary>
    protected override void OnDisable()
    {
        if (Runtime.Current.Sounds.Music == piece)
        {
            Runtime.Current.Sounds.StopMusic();
        }
    }
}
