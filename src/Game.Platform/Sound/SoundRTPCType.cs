namespace Game.Platform.Sound;

/// <summary>The real-time parameters that the game moves.</summary>
public enum SoundRTPCType { None, DuckingHidden, DuckingMenuMusic, DangerZone }

public static class SoundRTPCTypeExtension
{
    /// <summary>The name under which the sound banks know the parameter.</summary>
    public static string Name(this SoundRTPCType type) => type switch
    {
        SoundRTPCType.DuckingHidden => "Ducking_Hidden",
        SoundRTPCType.DuckingMenuMusic => "Ducking_Menu_Music",
        SoundRTPCType.DangerZone => "DangerZone",
        _ => "None",
    };
}
