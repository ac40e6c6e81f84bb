namespace Engine;

/// <summary>Adds up the playing voices. A sound device asks for samples on a thread of its own.</summary>
public sealed class AudioMixer
{
    private const float Loudest = 0.7f;
    private const float SecondsToRecover = 0.4f;

    /// <summary>The root of the mean square, of both sides together, that is pleasant for long: about -18 LUFS.</summary>
    private const float Pleasant = 0.145f;
    private const float SecondsToTire = 2;

    /// <summary>Short enough for what comes suddenly, and long enough not to click.</summary>
    private const int FramesToFall = 48;

    private readonly Lock _lock = new();
    private readonly List<AudioVoice> _voices = [];
    private float _gain = 1;
    private float _power;

    /// <summary>Whether a device fetches the samples; without one the voices move on with the frames, unheard.</summary>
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

    /// <param name="voice">Is heard from the next samples on.</param>
    /// <param name="leader">Another one that it keeps in step with, if any.</param>
    internal void Add(AudioVoice voice, AudioVoice? leader = null)
    {
        lock (_lock)
        {
            if (leader != null)
                voice.KeepUpWith(leader);

            _voices.Add(voice);
        }
    }

    /// <summary>Lets the time of a frame pass where no device does, and takes out what has ended.</summary>
    /// <param name="ended">Gets the voices that nobody plays any more.</param>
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

    /// <summary>Turns everything down at once when it gets too loud, and slowly up again. What goes on for seconds, as a fight of teams does, gets no louder than a short one.</summary>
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
        var most = loudness > Pleasant ? Pleasant / loudness : 1;
        var recovered = MathF.Min(most, _gain + frames / (SecondsToRecover * AudioClip.Rate));
        var target = peak * recovered > Loudest ? Loudest / peak : recovered;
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

    /// <summary>Leaves quiet sums as they are and bends loud ones, which would crackle if they were cut.</summary>
    internal static float Limit(float sample)
    {
        const float straight = Loudest;
        var height = MathF.Abs(sample);
        return height <= straight ? sample : MathF.CopySign(straight + (1 - straight) * MathF.Tanh((height - straight) / (1 - straight)), sample);
    }
}
