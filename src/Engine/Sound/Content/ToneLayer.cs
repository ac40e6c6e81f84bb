namespace Engine;

/// <summary>One layer of a synthesised sound: a waveform with an envelope, a changing pitch, and a filter.</summary>
public sealed partial class ToneLayer
{
    [Field] public Waveform Wave { get; set; }

    /// <summary>The pitch in hertz over the layer's seconds; in an instrument, a multiple of the note.</summary>
    [Field] public AnimationCurve? Pitch { get; set; }

    [Field] public float Level { get; set; } = 1;

    /// <summary>Seconds from the start of the sound to the start of the layer.</summary>
    [Field] public float Start { get; set; }

    /// <summary>The envelope in seconds: the rise to full level, the time at that level, and the fall to a thousandth of it.</summary>
    [Field] public float Attack { get; set; } = 0.003f;
    [Field] public float Hold { get; set; }
    [Field] public float Decay { get; set; } = 0.3f;

    /// <summary>In an instrument: whether the layer keeps its full level until the note ends.</summary>
    [Field] public bool Sustained { get; set; }

    /// <summary>The strength of the vibrato in semitones, and its frequency in hertz.</summary>
    [Field] public float Vibrato { get; set; }
    [Field] public float VibratoRate { get; set; } = 6;

    /// <summary>
    /// Frequency modulation: its strength, and the modulator's frequency as a multiple of the pitch. For bells, marimbas and growls.
    /// </summary>
    [Field] public AnimationCurve? Bend { get; set; }
    [Field] public float BendRatio { get; set; } = 1;

    [Field] public SoundFilter Filter { get; set; }

    /// <summary>The filter's cutoff in hertz over the layer's seconds.</summary>
    [Field] public AnimationCurve? Cutoff { get; set; }

    [Field] public float Resonance { get; set; } = 0.7f;

    /// <summary>The strength of the distortion.</summary>
    [Field] public float Drive { get; set; }

    /// <summary>How often the layer plays, and the seconds between the starts.</summary>
    [Field] public int Repeat { get; set; } = 1;
    [Field] public float Every { get; set; } = 0.05f;

    /// <summary>Random deviations of repetitions and variations in time, pitch and level, from 0 to 1.</summary>
    [Field] public float Scatter { get; set; }
}
