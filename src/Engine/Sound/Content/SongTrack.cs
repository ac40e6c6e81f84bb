namespace Engine;

/// <summary>The notes of one instrument.</summary>
/// <remarks>
/// One word a step: "C4" or "F#3+A3" plays, "-" holds on, "." is silent, "x" plays the instrument's own pitch.
/// "!" after a note accents it, "|" is for the eye only.
/// </remarks>
public sealed partial class SongTrack
{
    [Field] public string Instrument { get; set; } = "";
    [Field] public string Notes { get; set; } = "";

    /// <summary>Beats of one step.</summary>
    [Field] public float Step { get; set; } = 0.5f;

    [Field] public float Level { get; set; } = 1;

    /// <summary>From -1, left, to 1, right.</summary>
    [Field] public float Pan { get; set; }
}
