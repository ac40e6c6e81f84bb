namespace Engine;

/// <summary>Music as a score: instruments, and tracks of notes that repeat until the song's length is full.</summary>
public sealed partial class Song : SoundSource
{
    /// <summary>Beats a minute.</summary>
    [Field] public float Tempo { get; set; } = 120;

    /// <summary>Length in beats; a looping song goes on without a gap.</summary>
    [Field] public int Beats { get; set; } = 32;

    /// <summary>How late every second step comes, as a share of a step.</summary>
    [Field] public float Swing { get; set; }

    [Field] public float Room { get; set; } = 0.15f;
    [Field] public float RoomDecay { get; set; } = 0.8f;

    [Field] public List<SongInstrument> Instruments { get; set; } = [];
    [Field] public List<SongTrack> Tracks { get; set; } = [];

    public override AudioClip[] Render() => [SongRenderer.Render(this)];
}
