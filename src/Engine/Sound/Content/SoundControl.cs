namespace Engine;

/// <summary>What a parameter or a state can change while a sound plays.</summary>
public enum SoundAspect { Volume, Pitch, Cutoff }

/// <summary>Lets a parameter or a state of the game change a playing sound.</summary>
public sealed partial class SoundControl
{
    /// <summary>The real-time parameter that the curve follows.</summary>
    [Field] public string Parameter { get; set; } = "";

    /// <summary>The parameter's value while nobody has set it.</summary>
    [Field] public float Default { get; set; }

    /// <summary>A factor for the volume, semitones for the pitch, hertz for the cutoff.</summary>
    [Field] public AnimationCurve Curve { get; set; } = AnimationCurve.Rising;

    /// <summary>Instead of a parameter: the group of states whose value counts.</summary>
    [Field] public string StateGroup { get; set; } = "";

    [Field] public Dictionary<string, float> States { get; set; } = [];

    [Field] public SoundAspect Aspect { get; set; }

    /// <summary>Seconds in which the value grows by one; 0 for at once.</summary>
    [Field] public float Rise { get; set; }

    /// <summary>Seconds in which the value falls by one; 0 for at once.</summary>
    [Field] public float Fall { get; set; }
}
