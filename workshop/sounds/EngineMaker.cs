using Zell.Engine.Sound;

namespace Zell.Clankers.Workshop;

/// <summary>Makes the loops of an engine, from slow to fast. Each begins with a stroke and holds a whole number of them.</summary>
internal static class EngineMaker
{
    private const int Layers = 4;
    private const int DifferentStrokes = 8;

    internal static EngineSound Make(string name, EngineRecipe recipe, double loudness)
    {
        if (recipe.Strokes is not [> 0, > 0])
        {
            throw new InvalidDataException("'strokes' are two numbers above 0: so many a second when it stands, and at top speed.");
        }

        var layers = new EngineLayer[Layers];
        for (var layer = 0; layer < Layers; layer++)
        {
            var rate = recipe.Strokes[0] * Math.Pow(recipe.Strokes[1] / recipe.Strokes[0], layer / (Layers - 1.0));
            var strokes = 32;
            while (strokes < rate * 1.6)
            {
                strokes *= 2;
            }

            var loop = MakeLoop(name, recipe, rate, strokes);
            var gain = Pitch.Gain(loudness + recipe.Trim - Loudness.Loudest(loop, isLoop: true));
            layers[layer] = new EngineLayer(strokes, SoundFilters.Pack(loop, gain));
        }

        return new EngineSound { Name = name, Gears = recipe.Gears, Layers = layers };
    }

    /// <summary>A few strokes are made once and laid out around the ring: the pattern of their force lasts for seconds.</summary>
    private static float[] MakeLoop(string name, EngineRecipe recipe, double rate, int strokes)
    {
        var buffer = new float[(int)(strokes / rate * Synth.Rate)];
        var dice = new Dice(name, 0);
        var period = (double)buffer.Length / strokes;
        var different = new float[DifferentStrokes][];
        for (var index = 0; index < DifferentStrokes; index++)
        {
            different[index] = MakeStroke(recipe, rate, ref dice);
        }

        for (var stroke = 0; stroke < strokes; stroke++)
        {
            var force = (float)Pitch.Gain(recipe.Beat[stroke % recipe.Beat.Length] - (8 * recipe.Loose * dice.Next()));
            var at = (int)((stroke * period) + (period * 0.25 * recipe.Loose * dice.Around()) + period);
            var samples = different[stroke < DifferentStrokes ? stroke : (int)(dice.Next() * DifferentStrokes)];
            for (var index = 0; index < samples.Length; index++)
            {
                buffer[(at + index) % buffer.Length] += samples[index] * force;
            }
        }

        SoundFilters.HighPass(buffer, 35, isRing: true);
        return buffer;
    }

    private static float[] MakeStroke(EngineRecipe recipe, double rate, ref Dice dice)
    {
        var stroke = new float[Synth.Rate / 5];
        var sheet = new Synth.Sheet(stroke, IsRing: false);
        foreach (var mode in recipe.Body)
        {
            var hz = mode[0] * (1 + (0.06 * recipe.Loose * dice.Around()));
            var level = mode[1] * Pitch.Gain(3 * recipe.Loose * dice.Around());
            for (var index = 0; index < Math.Min(stroke.Length, mode[2] * Synth.Rate); index++)
            {
                var time = (double)index / Synth.Rate;
                var way = time / mode[2];
                sheet.Add(index, level * Math.Sin(2 * Math.PI * hz * time) * Math.Exp(-5 * way) * (1 - way) * Math.Min(1, time * 700));
            }
        }

        if (recipe.Puff[1] > 0)
        {
            var puff = new SoundPart { Noise = [recipe.Puff[0], recipe.Puff[0] * 0.6], Wide = 1.6, Attack = 0.002, Fade = Math.Min(0.06, 1.2 / rate) };
            Synth.Play(sheet, puff, 0, 0, recipe.Puff[1], ref dice, isAlive: true);
        }

        for (var tick = 0; tick < recipe.Ticks && recipe.Tick is not null; tick++)
        {
            var part = new SoundPart { Struck = recipe.Tick, Hard = 0.6, Ring = 0.4 };
            var gain = Pitch.Gain(recipe.TickGain - (6 * dice.Next()));
            Synth.Play(sheet, part, (tick + 0.5) / recipe.Ticks / rate, Pitch.Hz(recipe.TickNote), gain, ref dice, isAlive: true);
        }

        return stroke;
    }
}
