namespace Engine;

/// <summary>What happens when the game posts an event.</summary>
public sealed partial class SoundCue
{
    /// <summary>The name of the event.</summary>
    [Field] public string Name { get; set; } = "";

    /// <summary>Sounds of the bank, of which one is played: by chance, but not the same twice in a row.</summary>
    [Field] public List<string> Play { get; set; } = [];

    /// <summary>Semitones by which they sound higher than they are, or deeper.</summary>
    [Field] public float Pitch { get; set; }

    /// <summary>Sounds that begin and stop together with one of <see cref="Play"/> and stay in step, such as further voices of a song.</summary>
    [Field] public List<string> Along { get; set; } = [];

    /// <summary>The switch or state group that chooses the sound instead.</summary>
    [Field] public string Switch { get; set; } = "";

    /// <summary>The sound for each state of the switch; <see cref="Play"/> counts for all others.</summary>
    [Field] public Dictionary<string, string> Choices { get; set; } = [];

    /// <summary>Sounds that stop on the same object, or everywhere when the event is posted without one.</summary>
    [Field] public List<string> Stop { get; set; } = [];

    /// <summary>Seconds in which the stopped sounds fade.</summary>
    [Field] public float Fade { get; set; } = 0.05f;

    [Field] public SoundBuses Mute { get; set; }
    [Field] public SoundBuses Unmute { get; set; }
    [Field] public SoundBuses Pause { get; set; }
    [Field] public SoundBuses Resume { get; set; }
}
