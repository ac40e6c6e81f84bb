namespace Engine;

/// <summary>Mixes all playing voices. The sound device requests samples on its own thread.</summary>
public sealed class AudioMixer
{
    private const float LoudestPeak = 0.7f;
    private const float SecondsToRecover = 0.4f;

    /// <summary>The highest average level (root mean square of both channels) that is comfortable for long: about -18 LUFS.</summary>
    private const float ComfortableLevel = 0.145f;
    private const float SecondsToTire = 2;

    /// <summary>The number of sample frames in which the volume falls: fast enough for sudden sounds, slow enough to avoid clicks.</summary>
    private const int FramesToFall = 48;

    private readonly Lock _lock = new();
    private readonly List<AudioVoice> _voices = [];
    private float _gain = 1;
    private float _power;

    /// <summary>Whether a device requests the samples; without one, the voices advance silently with the frames.</summary>
    public bool HasDevice { get; set; }

    /// <summary>Fills a buffer with interleaved stereo samples.</summary>
    public void Mix(Span<float> output)
    {
        output.Clear();
        lock (_lock)
        {
            foreach (var voice in _voices)
                voice.Mix(output);
        }

        Level(output);
        foreach (ref var sample in output)
            sample = Limit(sample);
    }

    /// <param name="voice">The voice, which is heard from the next samples on.</param>
    /// <param name="leader">A voice whose position it takes over, so that both stay in step; null for none.</param>
    internal void Add(AudioVoice voice, AudioVoice? leader = null)
    {
        lock (_lock)
        {
            if (leader != null)
                voice.KeepUpWith(leader);

            _voices.Add(voice);
        }
    }

    /// <summary>Removes voices that have ended; without a device, also advances all voices by the time of a frame.</summary>
    /// <param name="ended">Receives the ended voices for reuse.</param>
    internal void Advance(float seconds, List<AudioVoice> playing, Stack<AudioVoice> ended)
    {
        lock (_lock)
        {
            for (var i = _voices.Count - 1; i >= 0; i--)
            {
                var voice = _voices[i];
                if (!HasDevice)
                    voice.Skip((int)(seconds * AudioClip.Rate));
                if (!voice.IsOver)
                    continue;

                _voices.RemoveAt(i);
                playing.Remove(voice);
                voice.Subject = null;
                ended.Push(voice);
            }
        }
    }

    /// <summary>
    /// Compressor: lowers the volume at once when the sum gets too loud, and raises it slowly afterwards. Long loud passages, such as team
    /// fights, are lowered further, so that they are not louder than short ones.
    /// </summary>
    private void Level(Span<float> output)
    {
        var (peak, power) = (0f, 0f);
        foreach (var sample in output)
        {
            peak = MathF.Max(peak, MathF.Abs(sample));
            power += sample * sample;
        }

        var frames = output.Length / 2;
        _power += (power / frames - _power) * MathF.Min(1, frames / (SecondsToTire * AudioClip.Rate));
        var loudness = MathF.Sqrt(_power);
        var most = loudness > ComfortableLevel ? ComfortableLevel / loudness : 1;
        var recovered = MathF.Min(most, _gain + frames / (SecondsToRecover * AudioClip.Rate));
        var target = peak * recovered > LoudestPeak ? LoudestPeak / peak : recovered;
        var isFalling = target < _gain;
        var (gain, step) = (_gain, (target - _gain) / Math.Max(1, isFalling ? Math.Min(frames, FramesToFall) : frames));
        _gain = target;
        if (gain >= 1 && target >= 1)
            return;

        for (var i = 0; i < output.Length; i += 2)
        {
            gain = isFalling ? MathF.Max(target, gain + step) : gain + step;
            output[i] *= gain;
            output[i + 1] *= gain;
        }
    }

    /// <summary>Soft clipping: leaves quiet samples unchanged and compresses loud ones, which would crackle if they were cut off.</summary>
    internal static float Limit(float sample)
    {
        const float straight = LoudestPeak;
        var height = MathF.Abs(sample);
        return height <= straight ? sample : MathF.CopySign(straight + (1 - straight) * MathF.Tanh((height - straight) / (1 - straight)), sample);
    }
}
