/*
 * Turns the tracks of a song into sound. The constructor rejects a song with a problem and
 * allocates one buffer per channel; Play then walks each track step by step, gets the samples of
 * its notes from Note and mixes them into both buffers through Add. Finish must come last, because
 * it adds the reverb to the complete mix in place. Play relies on the check in the constructor, so
 * it looks up instruments and notes without handling failure.
 */
namespace Engine;

/// <summary>Renders a score into a stereo clip.</summary>
internal sealed class SongRenderer
{
    /// <summary>The note that "x" stands for, used for drums, whose layers have their own pitch.</summary>
    private const int OwnPitch = -1;

    private readonly Song _song;
    /// <summary>
    /// Rendered notes by instrument, pitch and length in frames. The arrays are shared between
    /// repeats of a note, so they must not be changed after rendering.
    /// </summary>
    private readonly Dictionary<(SongInstrument, int Note, int Frames), float[]> _notes = [];
    private readonly float[] _left;
    private readonly float[] _right;
    private readonly float _secondsOfBeat;

    private SongRenderer(Song song)
    {
        if (FindProblem(song) is { } problem)
            throw new InvalidDataException(problem);

        _song = song;
        _secondsOfBeat = 60 / song.Tempo;
        // A song that does not loop needs time for its last notes to decay.
        var tail = song.Loop ? 0 : song.RoomDecay + 1;
        // At tempo 120 a beat lasts 0.5 s, so 8 beats take 4 s; without a loop, a decay of 2 s
        // adds 3 s more.
        var frames = (int)((song.Beats * _secondsOfBeat + tail) * AudioClip.Rate);
        // Add takes positions modulo the buffer length, which therefore must not be zero.
        if (frames < 1)
            throw new InvalidDataException($"The song {song.Name} has no length.");

        _left = new float[frames];
        _right = new float[frames];
    }

    public static AudioClip Render(Song song)
    {
        var renderer = new SongRenderer(song);
        foreach (var track in song.Tracks)
            renderer.Play(track);

        return renderer.Finish();
    }

    /// <summary>Describes why a song cannot be played; null when it can.</summary>
    public static string? FindProblem(Song song)
    {
        foreach (var track in song.Tracks)
        {
            if (!song.Instruments.Exists(instrument => instrument.Name == track.Instrument))
                return $"The song {song.Name} has no instrument \"{track.Instrument}\"{Spelling.Hint(track.Instrument, song.Instruments.Select(static instrument => instrument.Name))}";

            foreach (var name in WordsOf(track).Where(static word => word is not ("." or "-")).SelectMany(NotesOf))
            {
                if (!TryRead(name, out _))
                    return $"The song {song.Name} has a note \"{name}\"; notes are written C4, F#4 or Bb4.";
            }
        }

        return null;
    }

    private static string[] WordsOf(SongTrack track) =>
        [.. track.Notes.Split((char[]?)null, StringSplitOptions.RemoveEmptyEntries).Where(static word => word != "|")];

    /// <summary>
    /// "C4+E4!" is a chord of C4 and E4; the accent applies to the whole word.
    /// </summary>
    private static string[] NotesOf(string word) => word.TrimEnd('!').Split('+');

    private static bool TryRead(string name, out int note)
    {
        note = OwnPitch;
        return name == "x" || NoteText.TryRead(name, out note);
    }

    private void Play(SongTrack track)
    {
        var instrument = _song.Instruments.Find(instrument => instrument.Name == track.Instrument)!;
        var words = WordsOf(track);
        if (words.Length == 0)
            return;

        // The words repeat until the song is full: 16 beats with a step of 0.25 make 64 steps, so
        // 16 words are played four times.
        var steps = (int)(_song.Beats / track.Step);
        for (var step = 0; step < steps; step++)
        {
            var word = words[step % words.Length];
            if (word is "." or "-")
                continue;

            var length = 1;
            // Each "-" holds the note one step longer: "C4 - - ." lasts three steps. The search
            // wraps round to the first words, and the limit ends it when no other word does.
            while (length < steps && words[(step + length) % words.Length] == "-")
                length++;

            var isAccented = word.EndsWith('!');
            // Swing delays every second step by a fraction of a step: with 0.2, step 3 starts at
            // 3.2.
            var late = (step & 1) == 1 ? _song.Swing : 0;
            var start = (int)((step + late) * track.Step * _secondsOfBeat * AudioClip.Rate);
            foreach (var name in NotesOf(word))
            {
                TryRead(name, out var note);
                Add(Note(instrument, note, length * track.Step * _secondsOfBeat), start, track.Level * (isAccented ? 1.35f : 1), track.Pan);
            }
        }
    }

    private float[] Note(SongInstrument instrument, int note, float seconds)
    {
        var key = (instrument, note, (int)(seconds * AudioClip.Rate));
        if (_notes.TryGetValue(key, out var known))
            return known;

        // A layer may sound for a different time than the note is held, so the longest layer sets
        // the size.
        var length = instrument.Layers.Max(layer => LayerRenderer.Length(layer, seconds));
        var samples = new float[(int)(length * AudioClip.Rate) + 1];
        // The seed depends only on the layer, so a repeated note sounds the same whether or not it
        // comes from the cache.
        for (var i = 0; i < instrument.Layers.Count; i++)
            LayerRenderer.Add(instrument.Layers[i], samples, (uint)(i * 100 + 1), note == OwnPitch ? 0 : NoteText.Frequency(note), seconds);

        return _notes[key] = samples;
    }

    /// <summary>Adds a note to the clip. A note that lasts beyond the end continues at the beginning, where the loop goes on.</summary>
    private void Add(float[] samples, int start, float level, float pan)
    {
        // Pan -1 gives only left, 1 only right, and 0 gives both about 0.71, so the total power
        // stays the same across the range.
        var (right, left) = MathF.SinCos((pan + 1) * MathF.PI / 4);
        left *= level;
        right *= level;
        // Swing can push the start of the last step past the end, hence the modulo.
        for (int i = 0, place = start % _left.Length; i < samples.Length; i++)
        {
            _left[place] += samples[i] * left;
            _right[place] += samples[i] * right;
            place = place + 1 == _left.Length ? 0 : place + 1;
        }
    }

    private AudioClip Finish()
    {
        AddRoom(_left, 1);
        AddRoom(_right, 1.07f);
        if (_song.Loop)
            return AudioClip.Normalized(_left, _right);

        var both = new float[_left.Length * 2];
        for (var i = 0; i < _left.Length; i++)
        {
            both[i * 2] = _left[i];
            both[i * 2 + 1] = _right[i];
        }

        return AudioClip.Normalized(AudioClip.WithoutSilence(both, channels: 2), channels: 2);
    }

    /// <summary>Adds reverb. The end of the song is fed in first, so that its echo continues at the start of the next loop.</summary>
    private void AddRoom(float[] samples, float width)
    {
        var room = new RoomEcho(_song.Room, _song.RoomDecay, width);
        // Listen must run before Add, which overwrites the samples it would read. A song shorter
        // than the decay is fed in whole.
        room.Listen(samples.AsSpan(Math.Max(0, samples.Length - (int)(_song.RoomDecay * AudioClip.Rate))));
        room.Add(samples);
    }
}
