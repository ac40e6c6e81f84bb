namespace Engine;

/// <summary>Finished samples in memory.</summary>
public sealed class AudioClip(short[] samples, int channels) : ISamples
{
    /// <summary>Samples per second, in all clips and in the mixer.</summary>
    public const int Rate = 44100;

    public short[] Samples => samples;

    /// <summary>The number of channels: 1 for mono, 2 for interleaved left and right.</summary>
    public int Channels => channels;

    public int Frames => samples.Length / channels;
    public float Seconds => Frames / (float)Rate;

    void ISamples.Read(int frame, Span<short> buffer) => samples.AsSpan(frame * channels, buffer.Length).CopyTo(buffer);

    /// <summary>Creates a clip whose loudest sample has the same level as in every other clip.</summary>
    internal static AudioClip Normalized(ReadOnlySpan<float> samples, int channels)
    {
        var factor = FactorOf(PeakOf(samples));
        var finished = new short[samples.Length];
        for (var i = 0; i < finished.Length; i++)
            finished[i] = (short)MathF.Round(samples[i] * factor);

        return new AudioClip(finished, channels);
    }

    /// <summary>Creates a normalised stereo clip.</summary>
    internal static AudioClip Normalized(ReadOnlySpan<float> left, ReadOnlySpan<float> right)
    {
        var factor = FactorOf(MathF.Max(PeakOf(left), PeakOf(right)));
        var finished = new short[left.Length * 2];
        for (var i = 0; i < left.Length; i++)
            (finished[i * 2], finished[i * 2 + 1]) = ((short)MathF.Round(left[i] * factor), (short)MathF.Round(right[i] * factor));

        return new AudioClip(finished, channels: 2);
    }

    /// <summary>Removes inaudible samples at the end, without causing a click.</summary>
    internal static ReadOnlySpan<float> WithoutSilence(Span<float> samples, int channels)
    {
        const int softened = 64;
        var peak = PeakOf(samples);
        var end = samples.Length;
        while (end > softened * channels && MathF.Abs(samples[end - 1]) < peak * 0.001f)
            end--;

        end = (end + channels - 1) / channels * channels;
        for (var i = 0; i < softened * channels; i++)
            samples[end - 1 - i] *= i / channels / (float)softened;

        return samples[..end];
    }

    private static float PeakOf(ReadOnlySpan<float> samples)
    {
        var peak = 0f;
        foreach (var sample in samples)
            peak = MathF.Max(peak, MathF.Abs(sample));

        return peak;
    }

    private static float FactorOf(float peak) => 0.89f * short.MaxValue / MathF.Max(peak, 1e-6f);
}
