namespace Engine;

/// <summary>The reaction to a sound event that the game posts.</summary>
public sealed partial class SoundCue
{
    /// <summary>The name of the event.</summary>
    [Field] public string Name { get; set; } = "";

    /// <summary>Sounds of the bank, of which one is played at random, but not the same one twice in a row.</summary>
    [Field] public List<string> Play { get; set; } = [];

    /// <summary>Semitones by which the sounds are raised, or lowered if negative.</summary>
    [Field] public float Pitch { get; set; }

    /// <summary>
    /// Sounds that start and stop together with those of <see cref="Play"/> and stay in step, such as further voices of a song.
    /// </summary>
    [Field] public List<string> Along { get; set; } = [];

    /// <summary>The switch or state group that chooses the sound instead of chance.</summary>
    [Field] public string Switch { get; set; } = "";

    /// <summary>The sound for each state of the switch; for all other states, <see cref="Play"/> applies.</summary>
    [Field] public Dictionary<string, string> Choices { get; set; } = [];

    /// <summary>Sounds to stop: on the same object, or everywhere if the event is posted without an object.</summary>
    [Field] public List<string> Stop { get; set; } = [];

    /// <summary>Seconds in which the stopped sounds fade out.</summary>
    [Field] public float Fade { get; set; } = 0.05f;

    [Field] public SoundBuses Mute { get; set; }
    [Field] public SoundBuses Unmute { get; set; }
    [Field] public SoundBuses Pause { get; set; }
    [Field] public SoundBuses Resume { get; set; }
}
