namespace Engine;

/// <summary>The property of a playing sound that a parameter or a state changes.</summary>
public enum SoundAspect { Volume, Pitch, Cutoff }

/// <summary>Changes a playing sound by a parameter or a state of the game.</summary>
public sealed partial class SoundControl
{
    /// <summary>The real-time parameter that is the input of the curve.</summary>
    [Field] public string Parameter { get; set; } = "";

    /// <summary>The value until the game sets one.</summary>
    [Field] public float Default { get; set; }

    /// <summary>The result: a factor for the volume, semitones for the pitch, hertz for the cutoff.</summary>
    [Field] public AnimationCurve Curve { get; set; } = AnimationCurve.Rising;

    /// <summary>The group of states whose value applies, instead of a parameter.</summary>
    [Field] public string StateGroup { get; set; } = "";

    [Field] public Dictionary<string, float> States { get; set; } = [];

    [Field] public SoundAspect Aspect { get; set; }

    /// <summary>Seconds in which the value may rise by 1; 0 for at once.</summary>
    [Field] public float Rise { get; set; }

    /// <summary>Seconds in which the value may fall by 1; 0 for at once.</summary>
    [Field] public float Fall { get; set; }
}
