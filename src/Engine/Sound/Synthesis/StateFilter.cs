/*
 * Filters a sound one sample at a time. Tune derives the coefficients, and Next combines them with
 * two values carried over from the previous sample. Tune must run before the first Next, as zero
 * coefficients let nothing through the three filter kinds.
 */
namespace Engine;

/// <summary>A state-variable filter with resonance, which stays stable while its cutoff moves.</summary>
internal struct StateFilter
{
    private float _first;
    private float _second;
    private float _g;
    private float _k;
    private float _a;

    public void Tune(float cutoff, float resonance)
    {
        // The tangent grows without bound towards half the sample rate, so the cutoff stops at
        // 0.45 of it.
        _g = MathF.Tan(MathF.PI * Math.Clamp(cutoff, 10, AudioClip.Rate * 0.45f) / AudioClip.Rate);
        _k = 1 / MathF.Max(resonance, 0.1f);
        _a = 1 / (1 + _g * (_g + _k));
    }

    public float Next(float sample, SoundFilter kind)
    {
        var high = (sample - (_g + _k) * _first - _second) * _a;
        var band = _first + _g * high;
        var low = _second + _g * band;
        _first = band + _g * high;
        _second = low + _g * band;
        return kind switch
        {
            SoundFilter.Low => low,
            SoundFilter.High => high,
            SoundFilter.Band => band * _k,
            _ => sample,
        };
    }
}
