namespace Engine;

/// <summary>The groups in which sounds are muted and paused.</summary>
[Flags]
public enum SoundBuses
{
    None = 0,
    Effects = 1,
    Voices = 2,
    Music = 4,
    All = Effects | Voices | Music,
}
