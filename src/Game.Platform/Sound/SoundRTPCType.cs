namespace Game.Platform.Sound;

/// <summary>The real-time parameters of the sound banks that the game sets.</summary>
public enum SoundRTPCType { None, DuckingHidden, DuckingMenuMusic, DangerZone }

public static class SoundRTPCTypeExtension
{
    /// <summary>The name of the parameter in the sound banks.</summary>
    public static string Name(this SoundRTPCType type) => type switch
    {
        SoundRTPCType.DuckingHidden => "Ducking_Hidden",
        SoundRTPCType.DuckingMenuMusic => "Ducking_Menu_Music",
        SoundRTPCType.DangerZone => "DangerZone",
        _ => "None",
    };
}
