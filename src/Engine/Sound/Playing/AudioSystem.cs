using System.Numerics;
using System.Runtime.CompilerServices;

namespace Engine;

/// <summary>Plays sounds: the game posts events by name, and the loaded banks define which sounds they play.</summary>
/// <remarks>A missing bank, sound or device causes no error, only silence.</remarks>
public sealed partial class AudioSystem : IRuntimeService, IDisposable
{
    [Dependency] private partial AssetDatabase Assets { get; }

    private const int MostVoices = 48;

    /// <summary>
    /// Equal sounds that start within this time and near each other play only once: several pellets that hit together would only be louder.
    /// </summary>
    private const float SecondsOfMoment = 0.03f;
    private const float SizeOfPlace = 1.5f;

    /// <summary>The distance from the listener, in world units, up to which sounds concern the player; about the radius of a bomb.</summary>
    private const float SizeOfFocus = 4;

    /// <summary>The share by which sounds of distant fights are quieter than those of the player's own fight.</summary>
    private const float DistantFightReduction = 0.3f;

    /// <summary>
    /// The sum of squared volumes up to which players can tell sounds apart: about two loud ones. Above it, all sounds except those of the
    /// focus get quieter.
    /// </summary>
    private const float FullPower = 1.1f;
    private const float QuietestCrowd = 0.5f;
    private const float SecondsToCalm = 0.4f;

    /// <summary>Cutoff in hertz for near and far sounds, because air absorbs the high frequencies of distant ones.</summary>
    private const float NearCutoff = 16000;
    private const float FarCutoff = 1500;

    private readonly List<AudioVoice> _voices = [];
    private readonly List<AudioListener> _listeners = [];
    private readonly Stack<AudioVoice> _endedVoices = [];
    private readonly ConditionalWeakTable<SceneObject, AudioState> _objects = [];
    private readonly AudioState _global = new();
    private uint _lastPlayingId;
    private float _crowd = 1;
    private Runtime _runtime = null!;
    private RandomSource _random = null!;

    public AudioMixer Mixer { get; } = new();

    /// <summary>The overall volume, from 0 to 1.</summary>
    public float Volume { get; set; } = 1;

    public SoundBuses Muted { get; set; }
    public SoundBuses Paused { get; set; }

    /// <summary>
    /// The object, usually the player, whose sounds keep their full volume, as do those near the listener, while all others get quieter.
    /// </summary>
    public SceneObject? Focus { get; set; }

    /// <summary>How much quieter all sounds outside the focus are, from 0 to 1.</summary>
    public float Ducking { get; set; }

    /// <summary>The number of playing sounds.</summary>
    public int VoiceCount => _voices.Count;

    public void Attach(Runtime runtime)
    {
        _runtime = runtime;
        _random = runtime.Random.Branch();
        runtime.Loop.On(FramePhase.LateUpdate, Update, order: 1000);
        runtime.Get<AssetDatabase>().Reloaded += RefreshBank;
    }

    /// <summary>Posts an event without a place; returns the playing id, 0 when nothing plays.</summary>
    public uint Post(string name) => Post(name, null, isPlaced: false);

    /// <summary>Posts an event on an object; returns the playing id, 0 when nothing plays.</summary>
    public uint Post(string name, SceneObject on) => on.Exists() ? Post(name, on, isPlaced: true) : 0;

    public bool IsPlaying(uint playingId) => _voices.Exists(voice => voice.PlayingId == playingId && !voice.IsStopping);

    /// <summary>Whether a sound with this name plays, on any object.</summary>
    public bool IsPlaying(string sound) => _voices.Exists(voice => voice.Source.Name == sound && !voice.IsStopping);

    public void Stop(uint playingId, float fadeSeconds = 0)
    {
        foreach (var voice in _voices)
        {
            if (voice.PlayingId == playingId)
                voice.Stop(fadeSeconds);
        }
    }

    public void StopAll(float fadeSeconds = 0)
    {
        foreach (var voice in _voices)
            voice.Stop(fadeSeconds);
    }

    /// <summary>Stops all sounds of an object.</summary>
    public void StopAll(SceneObject on, float fadeSeconds = 0)
    {
        foreach (var voice in _voices)
        {
            if (voice.Subject == on)
                voice.Stop(fadeSeconds);
        }
    }

    /// <summary>Stops the looping sounds of an object, which would not end by themselves.</summary>
    public void StopLoops(SceneObject on, float fadeSeconds = 0)
    {
        foreach (var voice in _voices)
        {
            if (voice.Subject == on && voice.Source.Loop)
                voice.Stop(fadeSeconds);
        }
    }

    /// <summary>Sets a state that applies to the whole game.</summary>
    public void SetState(string group, string state) => _global.Switches[group] = state;

    /// <summary>Sets a switch that chooses between the sounds of events on one object.</summary>
    public void SetSwitch(string group, string state, SceneObject on)
    {
        if (on.Exists())
            MakeStateOf(on).Switches[group] = state;
    }

    /// <summary>Sets a real-time parameter for all objects without a value of their own.</summary>
    public void SetParameter(string name, float value) => _global.Parameters[name] = value;

    public void SetParameter(string name, float value, SceneObject on)
    {
        if (on.Exists())
            MakeStateOf(on).Parameters[name] = value;
    }

    /// <summary>Sets a factor, from 0 to 1, on the volume of an object's sounds.</summary>
    public void SetVolume(float factor, SceneObject on)
    {
        if (on.Exists())
            MakeStateOf(on).Volume = factor;
    }

    /// <summary>Plays all sounds of an object as if it had no place, because the player sees it only in a picture.</summary>
    public void IgnorePlace(SceneObject on)
    {
        if (on.Exists())
            MakeStateOf(on).HasNoPlace = true;
    }

    public void ResetParameter(string name) => _global.Parameters.Remove(name);

    public void ResetParameter(string name, SceneObject on) => StateOf(on)?.Parameters.Remove(name);

    internal void AddListener(AudioListener listener) => _listeners.Add(listener);
    internal void RemoveListener(AudioListener listener) => _listeners.Remove(listener);

    private uint Post(string name, SceneObject? on, bool isPlaced)
    {
        if (!_cues.TryGetValue(name, out var entry))
            return 0;

        var (cue, bank) = entry;
        Muted = (Muted | cue.Mute) & ~cue.Unmute;
        Paused = (Paused | cue.Pause) & ~cue.Resume;
        foreach (var stopped in cue.Stop)
            StopSounds(stopped, on, isPlaced, cue.Fade);

        var choice = ChoiceOf(cue, on);
        if ((choice == null ? Draw(cue, bank) : bank.Find(choice)) is not { } sound)
            return 0;

        if (FindTwin(sound, on) is { } twin)
            return twin.PlayingId;

        var voice = Start(sound, on, isPlaced, cue.Pitch);
        if (choice != null)
            return voice.PlayingId;

        foreach (var along in cue.Along)
        {
            if (bank.Find(along) is { } other)
                Start(other, on, isPlaced, cue.Pitch, voice);
        }

        return voice.PlayingId;
    }

    private AudioState? StateOf(SceneObject? on) => on.Exists() && _objects.TryGetValue(on, out var own) && own.Life == on.InstanceId ? own : null;

    private AudioState MakeStateOf(SceneObject on)
    {
        if (StateOf(on) is { } known)
            return known;

        var made = new AudioState(on.InstanceId);
        _objects.AddOrUpdate(on, made);
        return made;
    }

    private string? SwitchOf(string group, SceneObject? on) =>
        StateOf(on) is { } own && own.Switches.TryGetValue(group, out var state)
            ? state
            : _global.Switches.GetValueOrDefault(group);

    private float ParameterOf(SoundControl control, SceneObject? on) =>
        StateOf(on) is { } own && own.Parameters.TryGetValue(control.Parameter, out var value)
            ? value
            : _global.Parameters.GetValueOrDefault(control.Parameter, control.Default);

    private string? ChoiceOf(SoundCue cue, SceneObject? on) =>
        cue.Switch.Length > 0 && SwitchOf(cue.Switch, on) is { } state ? cue.Choices.GetValueOrDefault(state) : null;

    private RenderedSound? Draw(SoundCue cue, LoadedBank bank) =>
        cue.Play.Count == 0 ? null : bank.Find(cue.Play[Another(cue.Play.Count, bank.LastPlayed.GetValueOrDefault(cue, -1), bank, cue)]);

    /// <summary>Picks a random sound of several, but not the previous one.</summary>
    private int Another(int count, int before, LoadedBank bank, SoundCue cue)
    {
        if (count < 2)
            return 0;

        var drawn = _random.Next(before < 0 ? count : count - 1);
        if (before >= 0 && drawn >= before)
            drawn++;

        return bank.LastPlayed[cue] = drawn;
    }

    private AudioVoice Start(RenderedSound sound, SceneObject? on, bool isPlaced, float pitch, AudioVoice? leader = null)
    {
        if (sound.Clips == null && !_runtime.Options.Headless)
            Task.Run(() => sound.Bank.Hurry(sound, _runtime.Options)).Forget();

        if (leader == null && ++_lastPlayingId == 0)
            _lastPlayingId = 1;

        var variations = Math.Max(1, sound.Clips?.Length ?? 1);
        var choice = sound.LastChoice = variations < 2 ? 0 : (sound.LastChoice + 1 + _random.Next(variations - 1)) % variations;
        var tuning = pitch + ((float)_random.NextDouble() * 2 - 1) * sound.Source.PitchSpread;
        if (!_endedVoices.TryPop(out var voice))
            voice = new AudioVoice();

        voice.Begin(_lastPlayingId, sound, on, isPlaced, choice, tuning);
        voice.Begun = _runtime.Time.UnscaledNow;
        Steer(voice);
        _voices.Add(voice);
        MakeRoom(voice);
        Mixer.Add(voice, leader);
        return voice;
    }

    /// <summary>
    /// Finds a playing voice that makes a new one unnecessary: the same loop on the same object, or the same sound that has just started at
    /// almost the same place.
    /// </summary>
    private AudioVoice? FindTwin(RenderedSound sound, SceneObject? on)
    {
        if (!on.Exists())
            return null;

        var (begun, place) = (_runtime.Time.UnscaledNow - SecondsOfMoment, on.Transform.Position);
        foreach (var voice in _voices)
        {
            if (voice.Sound == sound && !voice.IsStopping && (sound.Source.Loop ? voice.Subject == on : IsSameMoment(voice)))
                return voice;
        }

        return null;

        bool IsSameMoment(AudioVoice voice) => voice.Begun > begun && sound.Source.Reach > 0 && Vector3.Distance(voice.Position, place) < SizeOfPlace;
    }

    /// <summary>
    /// Ends a voice when there are too many: the quietest of the same sound (the oldest of equals), or the least important of all. That may be
    /// the new voice, which then stays silent.
    /// </summary>
    private void MakeRoom(AudioVoice added)
    {
        AudioVoice? quietest = null, least = null;
        int same = 0, all = 0;
        foreach (var voice in _voices)
        {
            if (voice.IsStopping)
                continue;

            all++;
            if (least == null || IsLessImportant(voice, least))
                least = voice;

            if (voice.Sound != added.Sound)
                continue;

            same++;
            if (quietest == null || voice.Loudness < quietest.Loudness)
                quietest = voice;
        }

        var ended = same > Math.Max(1, added.Source.Limit) ? quietest : all > MostVoices ? least : null;
        ended?.Stop(ended == added ? 0 : 0.03f);
    }

    private static bool IsLessImportant(AudioVoice voice, AudioVoice other) =>
        voice.Source.Priority != other.Source.Priority ? voice.Source.Priority < other.Source.Priority : voice.Loudness < other.Loudness;

    private void StopSounds(string name, SceneObject? on, bool isPlaced, float fadeSeconds)
    {
        foreach (var voice in _voices)
        {
            if (voice.Source.Name == name && (!isPlaced || voice.Subject == on))
                voice.Stop(fadeSeconds);
        }
    }

    private void Update()
    {
        var power = 0f;
        foreach (var voice in _voices)
        {
            Steer(voice);
            if (voice.IsPlaced && voice.Source.Reach > 0 && !voice.IsStopping)
                power += voice.Left * voice.Left + voice.Right * voice.Right;
        }

        var seconds = _runtime.Time.UnscaledDelta;
        var calm = Math.Clamp(_crowd * MathF.Sqrt(FullPower / MathF.Max(power, 0.01f)), QuietestCrowd, 1);
        _crowd = Math.Clamp(calm, _crowd - seconds / SecondsToCalm, _crowd + seconds / SecondsToCalm);
        Mixer.Advance(seconds, _voices, _endedVoices);
    }

    /// <summary>Updates the volume, pitch and filter of a voice by its place, the listener, and the game's parameters.</summary>
    private void Steer(AudioVoice voice)
    {
        var source = voice.Source;
        if (voice.Subject.Exists())
            voice.Position = voice.Subject.Transform.Position;
        else
            Leave(voice);

        var own = StateOf(voice.Subject);
        var volume = source.Volume * Volume * (own?.Volume ?? 1);
        var semitones = voice.Tuning;
        var cutoff = float.MaxValue;
        Span<float> values = stackalloc float[source.Controls.Count];
        for (var i = 0; i < values.Length; i++)
            values[i] = ValueOf(source.Controls[i], voice.Subject);

        voice.Follow(values, _runtime.Time.UnscaledDelta);
        for (var i = 0; i < values.Length; i++)
        {
            if (source.Controls[i].Aspect == SoundAspect.Volume)
                volume *= values[i];
            else if (source.Controls[i].Aspect == SoundAspect.Pitch)
                semitones += values[i];
            else
                cutoff = MathF.Min(cutoff, values[i]);
        }

        var hasFocus = Focus.Exists();
        var (pan, remoteness) = (0f, hasFocus && voice.Subject == Focus ? 0f : 1f);
        if (source.Reach > 0 && voice.IsPlaced && own is not { HasNoPlace: true })
        {
            var loudness = Place(voice.Position, source, out var distance, out pan);
            volume *= loudness;
            if (loudness < 1)
                cutoff = MathF.Min(cutoff, FarCutoff + (NearCutoff - FarCutoff) * loudness);

            // Whether a sound concerns the player depends on its distance and not only on its object: a hit is played on the attacker, not
            // on the player.
            if (hasFocus)
            {
                remoteness = Math.Clamp(distance / SizeOfFocus - 1, 0, 1);
                volume *= 1 - DistantFightReduction * remoteness;
            }

            if (voice.Subject != Focus)
                volume *= _crowd;
        }

        volume *= 1 - Ducking * remoteness;

        if ((Muted & source.Bus) != 0)
            volume = 0;

        // Constant-power panning: a sound in the centre is as loud as one at the side.
        var (right, left) = MathF.SinCos((pan + 1) * MathF.PI / 4);
        voice.Left = volume * left;
        voice.Right = volume * right;
        voice.Speed = MathF.Pow(2, semitones / 12);
        voice.Cutoff = cutoff;
        voice.IsPaused = _runtime.IsPaused || (Paused & source.Bus) != 0;
    }

    /// <summary>Detaches a voice from its destroyed object: loops stop, other sounds play to their end at the last place.</summary>
    private static void Leave(AudioVoice voice)
    {
        voice.Subject = null;
        if (voice.IsPlaced && voice.Source.Loop && !voice.IsStopping)
            voice.Stop(0.2f);
    }

    private float ValueOf(SoundControl control, SceneObject? on) =>
        control.StateGroup.Length > 0
            ? control.States.GetValueOrDefault(SwitchOf(control.StateGroup, on) ?? "", control.Default)
            : control.Curve.Evaluate(ParameterOf(control, on));

    /// <summary>Computes the volume of a place for the listener, its distance, and its direction from left to right.</summary>
    private float Place(Vector3 position, SoundSource source, out float distance, out float pan)
    {
        var way = position;
        if (_listeners.Count > 0)
        {
            var ears = _listeners[^1].Transform;
            way = ears.InverseTransformDirection(position - ears.Position);
        }

        distance = way.Length();
        pan = distance < 0.01f ? 0 : way.X / distance * 0.8f * Math.Clamp(distance / source.Near, 0, 1);
        var nearness = 1 - Math.Clamp((distance - source.Near) / MathF.Max(0.01f, source.Reach - source.Near), 0, 1);
        return nearness * nearness;
    }
}
