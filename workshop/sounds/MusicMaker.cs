namespace Zell.Clankers.Workshop;

/// <summary>Plays the tracks of a piece.</summary>
internal static class MusicMaker
{
    private const int BeatsInBar = 4;

    internal static float[] Make(string name, MusicRecipe piece, TrackRecipe track)
    {
        var bars = track.Order.Split(' ');
        var seconds = 60 / piece.Tempo * BeatsInBar;
        var samples = new float[(int)Math.Round(bars.Length * seconds * Synth.Rate)];
        var dice = new Dice(name, 1);
        for (var bar = 0; bar < bars.Length; bar++)
        {
            PlayBar(new Synth.Sheet(samples, IsRing: true), piece, track, track.Bars[bars[bar]].Split(' '), bar * seconds, seconds, ref dice);
        }

        if (track.Room > 0)
        {
            SoundFilters.Echo(samples, track.Room, isRing: true);
        }

        return samples;
    }

    private static void PlayBar(
        Synth.Sheet sheet, MusicRecipe piece, TrackRecipe track, string[] tokens, double start, double seconds, ref Dice dice)
    {
        var step = seconds / tokens.Length;
        var beat = seconds / BeatsInBar;
        for (var index = 0; index < tokens.Length; index++)
        {
            var token = tokens[index];
            if (token is "." or "-")
            {
                continue;
            }

            var isOffBeat = (int)Math.Round(index * step / beat * 4) % 4 == 2;
            var held = 1 + tokens.Skip(index + 1).TakeWhile(next => next == "-").Count();
            var force = (token[^1] == '!' ? 3 : token[^1] == '?' ? -6 : 0) - (isOffBeat ? 2 : index == 0 ? 0 : 1) - (1.5 * dice.Next());
            var at = start + (index * step) + (isOffBeat ? piece.Swing * beat / 2 : 0) + (0.004 * dice.Next());
            foreach (var note in token.TrimEnd('!', '?').Split('+'))
            {
                var part = (track.Kit is { } kit ? kit[note] : track.Play!) with { };
                part.Length = part.Blown is not null ? Math.Max(0.03, (step * held * 0.8) - part.Attack)
                    : part.Noise is not null ? 0.002 : part.Length;
                var hz = Pitch.Hz(track.Kit is null ? note : part.Note);
                Synth.Play(sheet, part, at, hz, Pitch.Gain(force + part.Gain), ref dice, isAlive: true);

                // A chord is never struck at once.
                at += 0.006;
            }
        }
    }
}
