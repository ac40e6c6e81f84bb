namespace Engine;

/// <summary>Finished samples, ready to be mixed.</summary>
public sealed class AudioClip(short[] samples, int channels)
{
    /// <summary>Samples a second, in all clips and in the mixer.</summary>
    public const int Rate = 44100;

    public short[] Samples => samples;

    /// <summary>1, or 2 with left and right in turn.</summary>
    public int Channels => channels;

    public int Frames => samples.Length / channels;
    public float Seconds => Frames / (float)Rate;

    /// <summary>Brings the loudest sample to the same height in every clip.</summary>
    internal static AudioClip Normalized(ReadOnlySpan<float> samples, int channels)
    {
        const float height = 0.89f;
        var peak = 1e-6f;
        foreach (var sample in samples)
            peak = MathF.Max(peak, MathF.Abs(sample));

        var factor = height * short.MaxValue / peak;
        var finished = new short[samples.Length];
        for (var i = 0; i < finished.Length; i++)
            finished[i] = (short)MathF.Round(samples[i] * factor);

        return new AudioClip(finished, channels);
    }

    /// <summary>Cuts off what nobody hears at the end, without a click.</summary>
    internal static ReadOnlySpan<float> WithoutSilence(Span<float> samples, int channels)
    {
        const int softened = 64;
        var peak = 0f;
        foreach (var sample in samples)
            peak = MathF.Max(peak, MathF.Abs(sample));

        var end = samples.Length;
        while (end > softened * channels && MathF.Abs(samples[end - 1]) < peak * 0.001f)
            end--;

        end = (end + channels - 1) / channels * channels;
        for (var i = 0; i < softened * channels; i++)
            samples[end - 1 - i] *= i / channels / (float)softened;

        return samples[..end];
    }
}
