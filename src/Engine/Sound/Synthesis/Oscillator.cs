namespace Engine;

/// <summary>Generates a waveform sample by sample.</summary>
internal struct Oscillator(Waveform wave, NoiseSource noise)
{
    private NoiseSource _noise = noise;
    private float _phase;
    private float _bendPhase;
    private float[]? _string;
    private int _place;

    /// <param name="step">Periods per sample.</param>
    /// <param name="bend">The strength of the frequency modulation.</param>
    public float Next(float step, float bend, float bendStep)
    {
        switch (wave)
        {
            case Waveform.Noise:
                return _noise.Next();
            case Waveform.Pluck:
                return Pluck(step);
        }

        var phase = _phase;
        _phase = Wrap(_phase + step);
        if (bend != 0)
        {
            phase = Wrap(phase + bend * MathF.Sin(_bendPhase * MathF.Tau) / MathF.Tau);
            _bendPhase = Wrap(_bendPhase + bendStep);
        }

        return wave switch
        {
            Waveform.Sine => MathF.Sin(phase * MathF.Tau),
            Waveform.Triangle => 1 - 4 * MathF.Abs(phase - 0.5f),
            Waveform.Square => (phase < 0.5f ? 1 : -1) + Smooth(phase, step) - Smooth(Wrap(phase + 0.5f), step),
            _ => 2 * phase - 1 - Smooth(phase, step),
        };
    }

    private static float Wrap(float phase) => phase - MathF.Floor(phase);

    /// <summary>Smooths the jump of a waveform over two samples (PolyBLEP), which would otherwise cause aliasing.</summary>
    private static float Smooth(float phase, float step)
    {
        if (phase < step)
        {
            var t = phase / step;
            return t + t - t * t - 1;
        }

        if (phase > 1 - step)
        {
            var t = (phase - 1) / step;
            return t * t + t + t + 1;
        }

        return 0;
    }

    /// <summary>Plucked string (Karplus-Strong): a short burst of noise circulates in a delay and loses its high frequencies first.</summary>
    private float Pluck(float step)
    {
        if (_string == null)
        {
            _string = new float[Math.Clamp((int)(1 / MathF.Max(step, 1e-4f)), 2, 4096)];
            // The burst is softened, because white noise sounds sharper than a plucking finger.
            var soft = 0f;
            for (var i = 0; i < _string.Length; i++)
                _string[i] = (soft += (_noise.Next() - soft) * 0.3f) * 2;
        }

        var next = _place + 1 == _string.Length ? 0 : _place + 1;
        var sample = _string[_place];
        _string[_place] = (sample + _string[next]) * 0.4985f;
        _place = next;
        return sample;
    }
}
