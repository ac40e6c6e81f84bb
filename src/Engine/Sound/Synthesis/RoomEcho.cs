namespace Engine;

/// <summary>Reverb of a small room: four feedback delays, followed by two all-pass delays.</summary>
/// <remarks>It processes the samples in place and in order, without a copy of the sound.</remarks>
/// <param name="width">Factor on the delays; slightly different values for left and right make the room sound wide.</param>
internal sealed class RoomEcho(float amount, float decay, float width = 1)
{
    private static readonly float[] Delays = [0.0297f, 0.0371f, 0.0411f, 0.0437f];
    private static readonly float[] Spreads = [0.005f, 0.0017f];

    private readonly Comb[] _combs = [.. Delays.Select(delay => new Comb((int)(delay * width * AudioClip.Rate), MathF.Pow(0.001f, delay / decay)))];
    private readonly AllPass[] _spreads = [.. Spreads.Select(spread => new AllPass((int)(spread * width * AudioClip.Rate)))];

    /// <summary>Adds reverb to a whole sound, whose buffer must be long enough for the tail.</summary>
    public static void Add(Span<float> samples, float amount, float decay, float width = 1) => new RoomEcho(amount, decay, width).Add(samples);

    /// <summary>Adds reverb to the next samples.</summary>
    public void Add(Span<float> samples)
    {
        if (amount <= 0)
            return;

        for (var i = 0; i < samples.Length; i++)
            samples[i] += Hear(samples[i]) * amount * 0.5f;
    }

    /// <summary>Feeds samples into the reverb without changing them, so that their echo is heard in later ones.</summary>
    public void Listen(ReadOnlySpan<float> samples)
    {
        if (amount <= 0)
            return;

        foreach (var sample in samples)
            Hear(sample);
    }

    private float Hear(float sample)
    {
        var wet = 0f;
        foreach (var comb in _combs)
            wet += comb.Hear(sample);

        foreach (var spread in _spreads)
            wet = spread.Hear(wet);

        return wet;
    }

    private sealed class Comb(int delay, float feedback)
    {
        private readonly float[] _line = new float[delay];
        private float _dull;
        private int _place;

        public float Hear(float sample)
        {
            var heard = _line[_place];
            // High frequencies decay faster, as in a real room.
            _dull += (heard - _dull) * 0.55f;
            _line[_place] = sample + _dull * feedback;
            _place = _place + 1 == _line.Length ? 0 : _place + 1;
            return heard;
        }
    }

    private sealed class AllPass(int delay)
    {
        private const float Gain = 0.6f;

        private readonly float[] _line = new float[delay];
        private int _place;

        public float Hear(float sample)
        {
            var heard = _line[_place];
            var entering = sample + heard * Gain;
            _line[_place] = entering;
            _place = _place + 1 == _line.Length ? 0 : _place + 1;
            return heard - entering * Gain;
        }
    }
}
