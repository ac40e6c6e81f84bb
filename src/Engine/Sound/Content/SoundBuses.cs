namespace Engine;

/// <summary>Groups of sounds that can be muted and paused.</summary>
[Flags]
public enum SoundBuses
{
    None = 0,
    Effects = 1,
    Voices = 2,
    Music = 4,
    All = Effects | Voices | Music,
}
