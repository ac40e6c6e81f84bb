namespace Engine;

/// <summary>The answer of a small room: four feedback delays, spread by two all-pass delays.</summary>
internal static class RoomEcho
{
    private static readonly float[] Delays = [0.0297f, 0.0371f, 0.0411f, 0.0437f];
    private static readonly float[] Spreads = [0.005f, 0.0017f];

    /// <summary>Adds the room to a sound whose buffer has place for the tail.</summary>
    /// <param name="width">Lengthens the delays a little, so that two ears hear different rooms.</param>
    public static void Add(Span<float> samples, float amount, float decay, float width = 1)
    {
        if (amount <= 0)
            return;

        var wet = new float[samples.Length];
        foreach (var delay in Delays)
            Comb(samples, wet, (int)(delay * width * AudioClip.Rate), MathF.Pow(0.001f, delay / decay));

        foreach (var spread in Spreads)
            AllPass(wet, (int)(spread * width * AudioClip.Rate));

        for (var i = 0; i < samples.Length; i++)
            samples[i] += wet[i] * amount * 0.5f;
    }

    private static void Comb(ReadOnlySpan<float> samples, float[] wet, int delay, float feedback)
    {
        var line = new float[delay];
        var dull = 0f;
        for (int i = 0, place = 0; i < samples.Length; i++)
        {
            var heard = line[place];
            // Walls swallow high tones first.
            dull += (heard - dull) * 0.55f;
            line[place] = samples[i] + dull * feedback;
            wet[i] += heard;
            place = place + 1 == delay ? 0 : place + 1;
        }
    }

    private static void AllPass(float[] samples, int delay)
    {
        const float gain = 0.6f;
        var line = new float[delay];
        for (int i = 0, place = 0; i < samples.Length; i++)
        {
            var heard = line[place];
            var entering = samples[i] + heard * gain;
            line[place] = entering;
            samples[i] = heard - entering * gain;
            place = place + 1 == delay ? 0 : place + 1;
        }
    }
}
