namespace Engine;

/// <summary>What plays the notes of a song: layers whose pitches are multiples of the note.</summary>
public sealed partial class SongInstrument
{
    [Field] public string Name { get; set; } = "";
    [Field] public List<ToneLayer> Layers { get; set; } = [];
}
