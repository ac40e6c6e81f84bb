using System.Numerics;

namespace Engine;

/// <summary>One playing sound; the object is reused for others. The main thread sets its properties, the mixer advances it.</summary>
internal sealed class AudioVoice
{
    private const float OpenCutoff = 18000;

    private float _left;
    private float _right;
    private float _fade = 1;
    private float _dullLeft;
    private float _dullRight;
    private double _place;
    private bool _isHeard;
    private int _choice;
    private float[] _controls = [];
    private short[] _samples = [];
    private bool _isControlled;

    public uint PlayingId { get; private set; }
    public RenderedSound Sound { get; private set; } = null!;
    public SoundSource Source => Sound.Source;

    /// <summary>The object on which the event was posted, until that is destroyed; null for none.</summary>
    public SceneObject? Subject { get; set; }

    public bool IsPlaced { get; private set; }

    /// <summary>The start of the sound, in seconds of the game's unscaled time.</summary>
    public double Begun { get; set; }

    /// <summary>Semitones by which the pitch of this play differs from the sound's own.</summary>
    public float Tuning { get; private set; }

    public Vector3 Position { get; set; }
    public float Left { get; set; }
    public float Right { get; set; }
    public float Loudness => Left + Right;
    public float Speed { get; set; } = 1;
    public float Cutoff { get; set; } = OpenCutoff;
    public bool IsPaused { get; set; }

    /// <summary>Seconds in which the voice fades out; 0 while it is not being stopped.</summary>
    public float FadeSeconds { get; private set; }

    public bool IsStopping => FadeSeconds > 0;
    public bool IsOver { get; private set; }

    /// <summary>Starts a sound from its beginning and resets everything from the previous one.</summary>
    public void Begin(uint playingId, RenderedSound sound, SceneObject? subject, bool isPlaced, int choice, float tuning)
    {
        (PlayingId, Sound, Subject, IsPlaced, _choice, Tuning) = (playingId, sound, subject, isPlaced, choice, tuning);
        (_left, _right, _dullLeft, _dullRight, _place, _fade) = (0, 0, 0, 0, 0, 1);
        (_isHeard, IsPaused, IsOver, FadeSeconds, Position) = (false, false, false, 0, default);
        _isControlled = false;
        if (_controls.Length < sound.Source.Controls.Count)
            _controls = new float[sound.Source.Controls.Count];
    }

    /// <summary>
    /// Moves each control towards its new value as fast as it may change; at the start of a sound, it takes the value at once.
    /// </summary>
    public void Follow(Span<float> values, float seconds)
    {
        for (var i = 0; i < values.Length; i++)
        {
            var control = Source.Controls[i];
            var reach = values[i] > _controls[i] ? control.Rise : control.Fall;
            if (_isControlled && reach > 0)
                values[i] = _controls[i] + Math.Clamp(values[i] - _controls[i], -seconds / reach, seconds / reach);

            _controls[i] = values[i];
        }

        _isControlled = true;
    }

    /// <summary>Takes over the position of another voice.</summary>
    public void KeepUpWith(AudioVoice leader) => _place = leader._place;

    public void Stop(float fadeSeconds) =>
        FadeSeconds = MathF.Max(0.005f, IsStopping ? MathF.Min(FadeSeconds, fadeSeconds) : fadeSeconds);

    /// <summary>Adds the next samples of the sound to interleaved stereo samples.</summary>
    public void Mix(Span<float> output)
    {
        var frames = output.Length / 2;
        Fade(frames);
        var (left, right) = IsPaused ? default : (Left * _fade, Right * _fade);
        if (!_isHeard)
            (_left, _right, _isHeard) = (left, right, true);

        var isSilent = _left == 0 && _right == 0 && left == 0 && right == 0;
        if (isSilent || Sound.Clips is not { } clips)
            Move(frames);
        else
            Add(clips[_choice % clips.Length], output, (left - _left) / frames, (right - _right) / frames);

        (_left, _right) = (left, right);
    }

    /// <summary>Advances the sound silently.</summary>
    public void Skip(int frames)
    {
        Fade(frames);
        Move(frames);
    }

    private void Fade(int frames)
    {
        if (!IsStopping)
            return;

        _fade = MathF.Max(0, _fade - frames / (FadeSeconds * AudioClip.Rate));
        IsOver |= _fade == 0;
    }

    private void Add(ISamples clip, Span<float> output, float leftStep, float rightStep)
    {
        if (Source.Loop)
            _place %= clip.Frames;

        var start = (int)_place;
        var until = Source.Loop ? int.MaxValue : clip.Frames - start;
        var (place, stereo) = (_place - start, clip.Channels == 2);
        var samples = until > 0 ? Listen(clip, start, (int)(place + output.Length / 2 * (double)Speed) + 2) : default;
        var dullness = Cutoff < OpenCutoff ? 1 - MathF.Exp(-MathF.Tau * Cutoff / AudioClip.Rate) : 1;
        for (var i = 0; i < output.Length; i += 2)
        {
            var index = (int)place;
            if (index >= until)
                break;

            var part = (float)(place - index);
            float left, right;
            if (stereo)
            {
                left = Between(samples[index * 2], samples[index * 2 + 2], part);
                right = Between(samples[index * 2 + 1], samples[index * 2 + 3], part);
            }
            else
            {
                left = right = Between(samples[index], samples[index + 1], part);
            }

            _dullLeft += (left - _dullLeft) * dullness;
            _dullRight += (right - _dullRight) * dullness;
            _left += leftStep;
            _right += rightStep;
            output[i] += _dullLeft * _left;
            output[i + 1] += _dullRight * _right;
            place += Speed;
        }

        _place = start + place;
        IsOver |= !Source.Loop && _place >= clip.Frames;
    }

    /// <summary>
    /// Reads samples from a frame on. A looping sound continues at its beginning; any other repeats its last frame once, for interpolation.
    /// </summary>
    private ReadOnlySpan<short> Listen(ISamples clip, int frame, int frames)
    {
        if (!Source.Loop)
            frames = Math.Min(frames, clip.Frames - frame + 1);

        var length = frames * clip.Channels;
        if (_samples.Length < length)
            _samples = new short[length];

        for (var rest = _samples.AsSpan(0, length); !rest.IsEmpty; frame = Source.Loop ? 0 : clip.Frames - 1)
        {
            var part = rest[..Math.Min(rest.Length, (clip.Frames - frame) * clip.Channels)];
            clip.Read(frame, part);
            rest = rest[part.Length..];
        }

        return _samples;
    }

    private static float Between(short a, short b, float part) => (a + (b - a) * part) * (1f / short.MaxValue);

    private void Move(int frames)
    {
        if (IsPaused)
            return;

        _place += frames * (double)Speed;
        if (Sound.Clips is not { } clips || _place < clips[_choice % clips.Length].Frames)
            return;

        if (Source.Loop)
            _place %= clips[_choice % clips.Length].Frames;
        else
            IsOver = true;
    }
}
