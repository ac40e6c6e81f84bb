namespace Engine;

/// <summary>Music written as a score: instruments, and tracks of notes that repeat until the end of the song.</summary>
public sealed partial class Song : SoundSource
{
    /// <summary>Beats per minute.</summary>
    [Field] public float Tempo { get; set; } = 120;

    /// <summary>Length in beats; a looping song repeats without a gap.</summary>
    [Field] public int Beats { get; set; } = 32;

    /// <summary>The delay of every second step, as a share of a step.</summary>
    [Field] public float Swing { get; set; }

    [Field] public float Room { get; set; } = 0.15f;
    [Field] public float RoomDecay { get; set; } = 0.8f;

    [Field] public List<SongInstrument> Instruments { get; set; } = [];
    [Field] public List<SongTrack> Tracks { get; set; } = [];

    public override AudioClip[] Render() => [SongRenderer.Render(this)];
}

/// <summary>An instrument of a song: layers whose pitches are multiples of the note.</summary>
public sealed partial class SongInstrument
{
    [Field] public string Name { get; set; } = "";
    [Field] public List<ToneLayer> Layers { get; set; } = [];
}

/// <summary>The notes of one instrument.</summary>
/// <remarks>
/// One word per step: "C4" or "F#3+A3" plays notes, "-" holds them, "." is silent, "x" plays the instrument's own pitch.
/// "!" after a note accents it; "|" only makes the text easier to read.
/// </remarks>
public sealed partial class SongTrack
{
    [Field] public string Instrument { get; set; } = "";
    [Field] public string Notes { get; set; } = "";

    /// <summary>Length of one step in beats.</summary>
    [Field] public float Step { get; set; } = 0.5f;

    [Field] public float Level { get; set; } = 1;

    /// <summary>The stereo position, from -1 (left) to 1 (right).</summary>
    [Field] public float Pan { get; set; }
}
