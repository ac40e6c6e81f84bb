namespace Game.Platform.Sound;

/// <summary>What can be done to everything that is heard.</summary>
public enum SoundControlType : short
{
    MuteAll = 0,
    MuteMusic = 1,
    MuteSfxAndVo = 2,
    UnmuteAll = 10,
    UnmuteMusic = 11,
    UnmuteSfxAndVo = 12,
    PauseAll = 20,
    ResumeAll = 30,
}
