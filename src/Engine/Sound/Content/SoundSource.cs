namespace Engine;

/// <summary>Something that can be heard: how it is made is for the subclasses, how it is played stands here.</summary>
public abstract partial class SoundSource : IContentRecord
{
    [Field] public string Name { get; set; } = "";
    [Field] public SoundBuses Bus { get; set; } = SoundBuses.Effects;
    [Field] public float Volume { get; set; } = 1;

    /// <summary>Semitones by which each play may differ.</summary>
    [Field] public float PitchSpread { get; set; }

    /// <summary>Runs without end until it is stopped.</summary>
    [Field] public bool Loop { get; set; }

    /// <summary>Units up to which it is heard at its full volume.</summary>
    [Field] public float Near { get; set; } = 4;

    /// <summary>Units beyond which it is not heard; 0 for a sound without a place.</summary>
    [Field] public float Reach { get; set; }

    /// <summary>How many can be heard at once; one more ends the quietest.</summary>
    [Field] public int Limit { get; set; } = 6;

    /// <summary>Sounds of a higher priority keep their voice when too many play.</summary>
    [Field] public int Priority { get; set; }

    [Field] public List<SoundControl> Controls { get; set; } = [];

    /// <summary>Calculates the sound in all its variations; any thread may ask.</summary>
    public abstract AudioClip[] Render();
}
