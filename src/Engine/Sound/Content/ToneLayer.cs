namespace Engine;

/// <summary>One voice of a synthesised sound: a wave with an envelope, a pitch that moves, and a filter.</summary>
public sealed partial class ToneLayer
{
    [Field] public Waveform Wave { get; set; }

    /// <summary>Hertz over the seconds of the layer; in an instrument, multiples of the note.</summary>
    [Field] public AnimationCurve? Pitch { get; set; }

    [Field] public float Level { get; set; } = 1;

    /// <summary>Seconds after the beginning of the sound.</summary>
    [Field] public float Start { get; set; }

    /// <summary>Seconds of rising to the full level, of staying there, and of dying away to a thousandth.</summary>
    [Field] public float Attack { get; set; } = 0.003f;
    [Field] public float Hold { get; set; }
    [Field] public float Decay { get; set; } = 0.3f;

    /// <summary>In an instrument: holds until the note ends.</summary>
    [Field] public bool Sustained { get; set; }

    /// <summary>Semitones of a trembling pitch, and how often a second it does.</summary>
    [Field] public float Vibrato { get; set; }
    [Field] public float VibratoRate { get; set; } = 6;

    /// <summary>How strongly a second sine wave bends the first, and its frequency as a multiple: bells, marimbas, growls.</summary>
    [Field] public AnimationCurve? Bend { get; set; }
    [Field] public float BendRatio { get; set; } = 1;

    [Field] public SoundFilter Filter { get; set; }

    /// <summary>Hertz over the seconds of the layer.</summary>
    [Field] public AnimationCurve? Cutoff { get; set; }

    [Field] public float Resonance { get; set; } = 0.7f;

    /// <summary>How hard the wave is pressed against its limits.</summary>
    [Field] public float Drive { get; set; }

    /// <summary>How often the layer sounds, so many seconds apart.</summary>
    [Field] public int Repeat { get; set; } = 1;
    [Field] public float Every { get; set; } = 0.05f;

    /// <summary>How freely repetitions and variations differ in time, pitch and level: 0 not at all, 1 wildly.</summary>
    [Field] public float Scatter { get; set; }
}
