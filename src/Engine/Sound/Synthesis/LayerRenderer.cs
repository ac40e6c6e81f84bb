namespace Engine;

/// <summary>Adds one layer of a sound to a buffer.</summary>
internal static class LayerRenderer
{
    /// <summary>The number of samples after which the layer's curves are evaluated again.</summary>
    private const int Block = 32;

    /// <summary>Seconds from the start of the sound until a layer is silent.</summary>
    public static float Length(ToneLayer layer, float noteSeconds = 0) =>
        layer.Start + (layer.Repeat - 1) * layer.Every * (1 + layer.Scatter) + Body(layer, noteSeconds) + layer.Decay;

    /// <param name="note">The frequency of an instrument's note in hertz; 0 for a layer with its own pitch.</param>
    public static void Add(ToneLayer layer, Span<float> buffer, uint seed, float note = 0, float noteSeconds = 0)
    {
        var chance = new NoiseSource(seed);
        for (var i = 0; i < Math.Max(1, layer.Repeat); i++)
        {
            var time = layer.Start + i * layer.Every;
            if (i > 0)
                time += chance.Next() * layer.Every * layer.Scatter;

            var pitch = MathF.Pow(2, chance.Next() * layer.Scatter * 4 / 12);
            var level = layer.Level * (1 - layer.Scatter * 0.35f * (1 + chance.Next()));
            var from = Math.Max(0, (int)(time * AudioClip.Rate));
            if (from < buffer.Length)
                AddOnce(layer, buffer[from..], level, pitch, seed + (uint)i * 77, note, noteSeconds);
        }
    }

    private static float Body(ToneLayer layer, float noteSeconds) =>
        layer.Attack + (layer.Sustained ? MathF.Max(layer.Hold, noteSeconds - layer.Attack) : layer.Hold);

    private static void AddOnce(ToneLayer layer, Span<float> buffer, float level, float shift, uint seed, float note, float noteSeconds)
    {
        var body = Body(layer, noteSeconds);
        var frames = Math.Min(buffer.Length, (int)((body + layer.Decay) * AudioClip.Rate));
        var oscillator = new Oscillator(layer.Wave, new NoiseSource(seed + 1));
        var filter = new StateFilter();
        // The level falls to a thousandth in the seconds of the decay: 6.9 time constants.
        var fading = MathF.Exp(-6.9f / MathF.Max(1, layer.Decay * AudioClip.Rate));
        var fade = 1f;
        for (var from = 0; from < frames; from += Block)
        {
            var time = from / (float)AudioClip.Rate;
            var pitch = Pitch(layer, time, note) * shift;
            var step = pitch / AudioClip.Rate;
            var bend = layer.Bend?.Evaluate(time) ?? 0;
            if (layer.Filter != SoundFilter.None)
                filter.Tune((layer.Cutoff?.Evaluate(time) ?? 1000) * (note > 0 ? 1 : shift), layer.Resonance);

            var until = Math.Min(from + Block, frames);
            for (var i = from; i < until; i++)
            {
                var sample = oscillator.Next(step, bend, step * layer.BendRatio);
                if (layer.Filter != SoundFilter.None)
                    sample = filter.Next(sample, layer.Filter);

                if (layer.Drive > 0)
                    sample = MathF.Tanh(sample * (1 + layer.Drive * 8));

                var seconds = i / (float)AudioClip.Rate;
                if (seconds > body)
                    fade *= fading;

                // The last samples fade to 0, so that the end does not click.
                var end = MathF.Min(1, (frames - i) / 64f);
                var rise = seconds < layer.Attack ? seconds / layer.Attack : 1;
                buffer[i] += sample * level * rise * fade * end;
            }
        }
    }

    private static float Pitch(ToneLayer layer, float time, float note)
    {
        var pitch = note > 0 ? note * (layer.Pitch?.Evaluate(time) ?? 1) : layer.Pitch?.Evaluate(time) ?? 440;
        return layer.Vibrato == 0 ? pitch : pitch * MathF.Pow(2, layer.Vibrato * MathF.Sin(time * layer.VibratoRate * MathF.Tau) / 12);
    }
}
