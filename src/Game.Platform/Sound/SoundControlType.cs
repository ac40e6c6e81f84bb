/*
 * SoundsManager uses these values as keys to find the event in SoundControlConfigObject.
 */
namespace Game.Platform.Sound;

/// <summary>Operations that affect all sounds.</summary>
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
