namespace Engine;

/// <summary>The base class of sounds: holds how they are played, while subclasses define how they are made.</summary>
public abstract partial class SoundSource : IContentRecord
{
    [Field] public string Name { get; set; } = "";
    [Field] public SoundBuses Bus { get; set; } = SoundBuses.Effects;
    [Field] public float Volume { get; set; } = 1;

    /// <summary>The random deviation of the pitch at each play, in semitones.</summary>
    [Field] public float PitchSpread { get; set; }

    /// <summary>Whether the sound repeats until it is stopped.</summary>
    [Field] public bool Loop { get; set; }

    /// <summary>The distance in world units up to which the sound has its full volume.</summary>
    [Field] public float Near { get; set; } = 4;

    /// <summary>The distance in world units from which on the sound is silent; 0 for a sound without a place.</summary>
    [Field] public float Reach { get; set; }

    /// <summary>The maximum number of simultaneous plays; one more ends the quietest.</summary>
    [Field] public int Limit { get; set; } = 6;

    /// <summary>When too many sounds play, those with the lowest priority end first.</summary>
    [Field] public int Priority { get; set; }

    [Field] public List<SoundControl> Controls { get; set; } = [];

    /// <summary>Calculates all variations of the sound. Callable from any thread.</summary>
    public abstract AudioClip[] Render();
}
